const LARGEST = 1.4
const isApple = () => CSS.supports('font', '-apple-system-body')

/**
 * Sets `--text-scale` to the text size that the user has chosen on the phone, up to what the pages have room for. The
 * web view of an Android app enlarges all font sizes by itself: `--system-scale` takes that out of them again.
 */
export function followTextSize() {
  const probe = document.createElement('span')
  document.body.append(probe)
  const measure = (font: string) => {
    probe.style.font = font
    return parseFloat(getComputedStyle(probe).fontSize)
  }
  const systemScale = measure('100px sans-serif') / 100
  const textScale = isApple() ? measure('-apple-system-body') / 17 : measure('medium sans-serif') / 16
  probe.remove()
  const { style } = document.documentElement
  style.setProperty('--text-scale', String(Math.min(LARGEST, Math.max(1, textScale))))
  style.setProperty('--system-scale', String(systemScale))
}

/**
 * Keeps an iPhone from zooming in on each field that gets the focus, because its letters are smaller than 16 pixels: the
 * page would stay enlarged, with its edges cut off. Safari lets the user zoom all the same; other browsers wouldn't.
 */
export function keepScale() {
  if (isApple()) document.querySelector<HTMLMetaElement>('meta[name=viewport]')!.content += ', maximum-scale=1'
}
