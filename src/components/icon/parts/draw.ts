import { type PropType, h } from 'vue'
import { rpx } from '@/utils/rpx'
import './icon.css'

/** What both icon components take. Long lists hold hundreds of icons, so they are plain functions. */
export interface IconLook {
  color?: string
  /** In rpx. */
  size?: number
  /** In degrees. */
  rotate?: number
  opacity?: number
  touchable?: boolean
  spinning?: boolean
  /** An icon that hears taps is a button, also for a screen reader. */
  onTap?: () => void
}
export const lookProps = {
  color: String, size: Number, rotate: Number, opacity: Number, touchable: Boolean, spinning: Boolean, onTap: Function as PropType<() => void>,
}

const BLACK = /fill='%23000'/g
const notPlain = /<(?!\/?(?:svg|g|path|circle|ellipse|rect|line|polyline|polygon)\b)|\bon\w+\s*=|\b(?:id|style|href)\s*=/i
const drawings = new Map<string, string>()

/**
 * The markup of a plain vector picture, its black parts in the colour of the text around it. Drawn in
 * the document it appears and changes colour at once, at a third of what a background picture costs.
 * Empty for a picture that is more than shapes, or no vector picture at all.
 */
function drawingOf(src: string): string {
  let drawing = drawings.get(src)
  if (drawing === undefined) {
    const [, encoded = ''] = /^data:image\/svg\+xml(?:;charset=[\w-]+|;utf8)?,(.*)$/is.exec(src) ?? []
    const markup = decodeURIComponent(encoded.replace(BLACK, "fill='currentColor'"))
    drawings.set(src, (drawing = notPlain.test(markup) ? '' : markup))
  }
  return drawing
}

export function drawIcon(src: string, { color = '#000', size = 40, rotate, opacity, touchable, spinning, onTap }: IconLook, name?: string) {
  const drawing = drawingOf(src)
  const length = rpx(size)
  return h(
    onTap ? 'button' : 'span',
    {
      class: touchable || spinning ? ['base-icon', { touchable, spinning }] : 'base-icon',
      style: { width: length, height: length, color, rotate: rotate ? `${rotate}deg` : undefined, opacity: touchable ? undefined : opacity },
      ...(onTap
        ? { type: 'button', 'aria-label': name, onClick: (event: Event) => (event.stopPropagation(), onTap()) } // no tap on the row around it
        : { 'aria-hidden': true }),
      ...(drawing && { innerHTML: drawing }),
    },
    src && !drawing ? [h('img', { src: src.replace(BLACK, `fill='${encodeURIComponent(color)}'`), alt: '' })] : undefined,
  )
}
