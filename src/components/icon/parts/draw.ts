import { type PropType, type VNode, h } from 'vue'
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
  color: String,
  size: Number,
  rotate: Number,
  opacity: Number,
  touchable: Boolean,
  spinning: Boolean,
  onTap: Function as PropType<() => void>,
}

const BLACK = /fill='%23000'/g
const notPlain =
  /<(?!\/?(?:svg|g|path|circle|ellipse|rect|line|polyline|polygon)\b)|\bon\w+\s*=|\b(?:id|style|href)\s*=/i
const drawings = new Map<string, Element | null>()

/**
 * Reads an SVG file as an element whose black parts take the text's colour. In the document it appears at once and
 * costs a third of a background picture. Null for other files and for SVGs that contain more than shapes.
 */
function drawingOf(src: string): Element | null {
  let drawing = drawings.get(src)
  if (drawing === undefined) {
    const [, encoded = ''] = /^data:image\/svg\+xml(?:;charset=[\w-]+|;utf8)?,(.*)$/is.exec(src) ?? []
    const markup = decodeURIComponent(encoded.replace(BLACK, "fill='currentColor'"))
    const place = document.createElement('span')
    if (!notPlain.test(markup)) place.innerHTML = markup
    drawings.set(src, (drawing = place.firstElementChild))
  }
  return drawing
}

export function drawIcon(
  src: string,
  { color = '#000', size = 40, rotate, opacity, touchable, spinning, onTap }: IconLook,
  name?: string,
) {
  const drawing = drawingOf(src)
  const length = rpx(size)
  return h(
    onTap ? 'button' : 'span',
    {
      class: touchable || spinning ? ['base-icon', { touchable, spinning }] : 'base-icon',
      style: `width:${length};height:${length};color:${color}${rotate ? `;transform:rotate(${rotate}deg)` : ''}${opacity === undefined || touchable ? '' : `;opacity:${opacity}`}`,
      ...(onTap
        ? { type: 'button', 'aria-label': name, onClick: (event: Event) => (event.stopPropagation(), onTap()) } // the row around the icon doesn't get the tap
        : { 'aria-hidden': true }),
      // The drawing is copied, which is faster than reading it for each icon.
      ...(drawing && { key: src, onVnodeBeforeMount: ({ el }: VNode) => el!.append(drawing.cloneNode(true)) }),
    },
    src && !drawing
      ? [h('img', { src: src.replace(BLACK, `fill='${encodeURIComponent(color)}'`), alt: '' })]
      : undefined,
  )
}
