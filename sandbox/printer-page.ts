import { escaped } from './pictures/label.ts'
import type { Print, Printer } from './store/printer.ts'

const button = (text: string, change: object) => `<button data-body='${JSON.stringify(change)}'>${text}</button>`

/** A label in its real size, turned as it leaves the printer. */
function labelOf({ picture, width = 0, height = 0, rotate = 0 }: Print) {
  const [wide, high] = rotate ? [height, width] : [width, height]
  return `<div class="label" style="width:${wide}mm;height:${high}mm"><img src="${escaped(picture)}" style="width:${width}mm;height:${height}mm;transform:translate(-50%,-50%) rotate(${rotate}deg)"></div>`
}
const sheetOf = ({ picture }: Print) =>
  picture.endsWith('.pdf')
    ? `<iframe src="${escaped(picture)}#toolbar=0"></iframe>`
    : `<img class="roll" src="${escaped(picture)}">`
const caption = ({ width, height, rotate, copies, printer }: Print) =>
  `${printer}${width ? `，${width} × ${height} 毫米${rotate ? `，旋转 ${rotate}°` : ''}` : ''}，${copies} 份`

/** The page that shows what was printed, with buttons for the printers' troubles. */
export const printerPage = ({
  coverOpen,
  noPaper,
  hidden,
  connected,
  prints,
}: Printer) => `<!doctype html><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>打印机</title>
<style>body{font:16px system-ui;max-width:720px;margin:24px auto;padding:0 16px}button{margin:0 8px 12px 0;padding:12px;font:inherit;border:0;border-radius:8px;background:#e4f5f4}
figure{margin:24px 0}.label{position:relative;overflow:hidden;border:1px solid #999}.label img{position:absolute;top:50%;left:50%}iframe{width:100%;height:600px;border:1px solid #999}.roll{width:29mm;border:1px solid #999}</style>
${button(coverOpen ? '合上盒盖' : '打开盒盖', { coverOpen: !coverOpen })}${button(noPaper ? '装入标签纸' : '取出标签纸', { noPaper: !noPaper })}
${connected ? button(`断开 ${connected}`, { connected: null }) : ''}${button(hidden ? '显示打印机' : '隐藏所有打印机', { hidden: !hidden })}${button('清空', { prints: [] })}
${prints.map((print) => `<figure>${print.width ? labelOf(print) : sheetOf(print)}<figcaption>${escaped(caption(print))}</figcaption></figure>`).join('') || '<p>还没有打印过</p>'}
<script>onclick = async ({ target: { dataset } }) => dataset.body && (await fetch('/sandbox/printer', { method: 'POST', body: dataset.body })).ok && location.reload()</script>`
