import sharp from 'sharp'
import type { SaleOrder } from '@/models/order/record'
import { isStillSold } from '@/models/order/states'
import { escaped } from './label.ts'

const [WIDTH, HEIGHT] = [840, 1190]
/** The size of A4 in points. */
const [PAGE_WIDTH, PAGE_HEIGHT] = [595, 842]

interface Sheet {
  heading: string
  lines: string[]
  rows: [name: string, count: string, price: string][]
  total: string
}

/** Draws a printed order with the shop's logo and footer. */
function draw({ heading, lines, rows, total }: Sheet, footer: string, logo = '') {
  const text = (x: number, y: number, content: string, more = '') =>
    `<text x="${x}" y="${y}" ${more}>${escaped(content)}</text>`
  const end = 380 + rows.length * 56
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${WIDTH}" height="${HEIGHT}" viewBox="0 0 ${WIDTH} ${HEIGHT}"><rect width="100%" height="100%" fill="#fff"/>
${logo && `<image href="${logo}" x="270" y="30" width="300" height="100"/>`}
<g font-family="PingFang SC,Noto Sans CJK SC,WenQuanYi Micro Hei,sans-serif" font-size="24">${text(420, 180, heading, 'text-anchor="middle" font-size="40" font-weight="700"')}
${lines.map((line, at) => text(60, 240 + at * 40, line)).join('')}<path d="M60 310H780M60 ${end}H780" stroke="#000"/>
${rows.map(([name, count, price], at) => text(60, 370 + at * 56, name) + text(620, 370 + at * 56, count) + text(780, 370 + at * 56, price, 'text-anchor="end"')).join('')}
${text(780, end + 60, total, 'text-anchor="end" font-size="32" font-weight="700"')}
${(footer.match(/.{1,32}/g) ?? []).map((line, at) => text(60, end + 130 + at * 34, line)).join('')}</g></svg>`
}

/** The address of a sample for a template. */
export const sheetAddress = (footer = '') => `/storage/sheets/${Buffer.from(footer || ' ').toString('base64url')}.png`
export const drawSheet = (key: string) =>
  draw(
    {
      heading: '测试商户',
      lines: ['销售单号 XS20261001001', '2026-10-01　测试客户'],
      rows: [['经典口盖包', 'x1', '¥56800']],
      total: '合计 ¥56800',
    },
    Buffer.from(key, 'base64url').toString().trim(),
  )

/** A PDF with one page that the picture fills. */
function pageOf(picture: Buffer) {
  const draw = `${PAGE_WIDTH} 0 0 ${PAGE_HEIGHT} 0 0 cm /Picture Do`
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    `<</Type/Page/Parent 2 0 R/MediaBox[0 0 ${PAGE_WIDTH} ${PAGE_HEIGHT}]/Contents 4 0 R/Resources<</XObject<</Picture 5 0 R>>>>>>`,
    `<</Length ${draw.length}>>stream\n${draw}\nendstream`,
    `<</Type/XObject/Subtype/Image/Width ${WIDTH}/Height ${HEIGHT}/ColorSpace/DeviceRGB/BitsPerComponent 8/Filter/DCTDecode/Length ${picture.length}>>stream\n${picture.toString('latin1')}\nendstream`,
  ]
  let file = '%PDF-1.4\n'
  const places = objects.map((object, at) => {
    const place = file.length
    file += `${at + 1} 0 obj\n${object}\nendobj\n`
    return `${String(place).padStart(10, '0')} 00000 n \n`
  })
  const table = file.length
  return Buffer.from(
    `${file}xref\n0 6\n0000000000 65535 f \n${places.join('')}trailer<</Size 6/Root 1 0 R>>\nstartxref\n${table}\n%%EOF`,
    'latin1',
  )
}

/** What the customer has of the order and pays for it, less his deposit: together they are the order's total. */
function rowsOf({ products, depositAmount }: SaleOrder): Sheet['rows'] {
  const goods = products
    .filter(isStillSold)
    .slice(0, 10)
    .map(({ productInfo: { name }, count, finalAmount }): Sheet['rows'][number] => [
      name.slice(0, 22),
      `x${count}`,
      `¥${finalAmount}`,
    ])
  return Number(depositAmount) ? [...goods, ['已付定金', '', `-¥${depositAmount}`]] : goods
}
export async function printReceipt(shop: string, order: SaleOrder, footer: string, logo?: Uint8Array) {
  const picture =
    logo &&
    `data:image/png;base64,${(await sharp(logo).resize(600, 200, { fit: 'inside' }).png().toBuffer()).toString('base64')}`
  const sheet = draw(
    {
      heading: shop,
      lines: [
        `销售单号 ${order.showCode}`,
        `${order.sellTime}　${order.customer.name}　${order.mainSeller?.name ?? ''}`,
      ],
      total: `合计 ¥${order.realAmount}`,
      rows: rowsOf(order),
    },
    footer,
    picture,
  )
  return pageOf(await sharp(Buffer.from(sheet)).jpeg().toBuffer())
}
