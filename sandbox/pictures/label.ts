import { renderSVG } from 'uqr'

/**
 * The text and the size of a label in millimetres. The address of its picture contains all of it, so a changed price
 * has another picture.
 */
export interface LabelText {
  width: number
  height: number
  head: string
  lines: [name: string, value: string][]
  numbers: string[]
  code: string
}

export const labelAddress = (text: LabelText) =>
  `/storage/labels/${Buffer.from(JSON.stringify(text)).toString('base64url')}.png`

export const escaped = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`)

/** Dots per millimetre. */
const DOTS = 20

/** As much of a text as fits into the width of so many Chinese characters. Latin ones are narrower. */
function fitting(text: string, most: number) {
  let width = 0
  return [...text].filter((sign) => (width += sign === ' ' ? 0.3 : sign < '\u0300' ? 0.6 : 1) <= most).join('')
}

/** A long text in rows, if possible without a break within a word. None begins with a "。", which may stand in the margin. */
export function inRows(text: string, most: number): string[] {
  const fits = fitting(text, most)
  const first = fits + (/^[，。、；：！？）]/.exec(text.slice(fits.length)) ?? '')
  const isBroken = /\w$/.test(first) && /^\w/.test(text.slice(first.length))
  const row = (isBroken && first.replace(/\s\w+$/, '')) || first
  const rest = text.slice(row.length).trim()
  return rest ? [row, ...inRows(rest, most)] : [row]
}

/** The numbers beside the square, in rows as high as it is: the longer they are, the smaller. */
function besideSquare(numbers: string[], width: number, height: number, most: number) {
  let size = most
  const rows = () =>
    numbers.flatMap((number) => inRows(number, width / size).map((row, at) => ({ row, step: at ? 1.1 : 1.5 })))
  while (rows().reduce((sum, { step }) => sum + step, 0) * size > height) size *= 0.9
  let y = 0
  return { size, marks: rows().map(({ row, step }) => ({ row, y: (y += step * size) })) }
}

export function drawLabel(key: string) {
  const { width, height, head, lines, numbers, code }: LabelText = JSON.parse(Buffer.from(key, 'base64url').toString())
  const [wide, high] = [width * DOTS, height * DOTS]
  const margin = wide * 0.05
  const side = code ? Math.min(wide * 0.42, high * 0.36) : 0
  const size = Math.min(wide * 0.075, (high - side - 3 * margin) / (lines.length + (head ? 3 : 2)) / 1.3)
  const text = (x: number, y: number, content: string, more = '') =>
    `<text x="${x}" y="${y}" ${more}>${escaped(content)}</text>`
  const most = (wide - 2 * margin) / size
  // The name comes first, and is the only one that may need a second row.
  const rows = lines
    .map(([name, value]) => `${name}:${value}`)
    .flatMap((line, at) => (at ? fitting(line, most) : inRows(line, most).slice(0, 2)))
    .map((row, at) => text(margin, margin + size * (1 + 1.3 * at + (head ? 1.8 : 0)), row))
  const below = high - margin - side
  const beside = besideSquare(numbers, wide - side - 3 * margin, side, size)
  const marks = beside.marks.map(({ row, y }) => text(side + 2 * margin, below + y, row, `font-size="${beside.size}"`))
  const square =
    code &&
    renderSVG(`NO.${code}`, { border: 0 }).replace(
      '<svg',
      `<svg x="${margin}" y="${below}" width="${side}" height="${side}"`,
    )
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${wide}" height="${high}" viewBox="0 0 ${wide} ${high}"><rect width="100%" height="100%" fill="#fff"/>
<g font-family="PingFang SC,Noto Sans CJK SC,WenQuanYi Micro Hei,sans-serif" font-size="${size}">${head && text(wide / 2, margin + size, head, `text-anchor="middle" font-size="${Math.min(size, (size * most) / head.length)}" font-weight="700"`)}
${rows.join('')}${marks.join('')}</g>${square}</svg>`
}
