import { renderSVG } from 'uqr'
import { isHidden } from '@/models/rights'

/** What stands on a printed label: the address of its picture says it all, so a changed price is another picture. */
export interface LabelText { name: string; number: string; price: string }

export const labelAddress = (text: LabelText) => `/storage/labels/${Buffer.from(JSON.stringify(text)).toString('base64url')}.png`

export const escaped = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`)

export function drawLabel(key: string) {
  const { name, number, price }: LabelText = JSON.parse(Buffer.from(key, 'base64url').toString())
  const line = (y: number, size: number, text: string, weight = 400) => `<text x="24" y="${y}" font-size="${size}" font-weight="${weight}">${escaped(text)}</text>`
  const code = renderSVG(`NO.${number}`, { border: 0 }).replace('<svg', '<svg x="24" y="390" width="180" height="180"')
  return `<svg xmlns="http://www.w3.org/2000/svg" width="400" height="600" viewBox="0 0 400 600"><rect width="400" height="600" fill="#fff"/>
<g font-family="PingFang SC,Noto Sans CJK SC,WenQuanYi Micro Hei,sans-serif">${(name.match(/.{1,12}/g) ?? []).slice(0, 3).map((part, at) => line(70 + at * 44, 30, part)).join('')}
${line(260, 26, `编号 ${number}`)}${line(350, 54, isHidden(price) ? price : `¥${price}`, 700)}</g>${code}</svg>`
}
