import sharp from 'sharp'
import type { SaleOrder } from '@/models/order/record'
import { isStillSold } from '@/models/order/states'
import { escaped, inRows } from './label.ts'

const [WIDTH, HEIGHT, MARGIN] = [840, 1190, 60]
/** The size of A4 in points. */
const [PAGE_WIDTH, PAGE_HEIGHT] = [595, 842]

interface Sheet {
  heading: string
  lines: string[]
  rows: [name: string, count: string, price: string][]
  total: string
}

/** What stays together on a page: its height, and its drawing below a place. */
type Part = [height: number, drawn: (top: number) => string]

/** Draws a printed order with the shop's logo and footer, on as many pages as they need. */
function draw({ heading, lines, rows, total }: Sheet, footer: string, logo = '') {
  const text = (x: number, y: number, content: string, more = '') =>
    `<text x="${x}" y="${y}" ${more}>${escaped(content)}</text>`
  const headingSize = Math.min(40, (WIDTH - 2 * MARGIN) / heading.length) // shops have names of up to 30 signs
  const rule = (y: number) => `<path d="M60 ${y}H780" stroke="#000"/>`
  const written = (content: string): Part[] =>
    content
      .split('\n')
      .flatMap((line) => inRows(line, 30))
      .map((row) => [36, (top) => text(60, top + 26, row)])
  const parts: Part[] = [
    [
      206,
      () =>
        (logo && `<image href="${logo}" x="270" y="30" width="300" height="100"/>`) +
        text(420, 180, heading, `text-anchor="middle" font-size="${headingSize}" font-weight="700"`),
    ],
    ...lines.flatMap(written),
    [36, (top) => rule(top + 16)],
    ...rows.map(([name, count, price]): Part => {
      const names = inRows(name, 21)
      return [
        names.length * 32 + 16,
        (top) =>
          names.map((row, at) => text(60, top + 32 + at * 32, row)).join('') +
          text(620, top + 32, count, 'text-anchor="end"') +
          text(780, top + 32, price, 'text-anchor="end"'),
      ]
    }),
    [110, (top) => rule(top + 16) + text(780, top + 72, total, 'text-anchor="end" font-size="32" font-weight="700"')],
    ...(footer ? written(footer) : []),
  ]
  const pages = ['']
  let top = 0
  for (const [height, drawn] of parts) {
    if (top + height > HEIGHT - MARGIN) {
      pages.push('')
      top = MARGIN
    }
    pages[pages.length - 1] += drawn(top)
    top += height
  }
  return pages.map(
    (page) =>
      `<svg xmlns="http://www.w3.org/2000/svg" width="${WIDTH}" height="${HEIGHT}" viewBox="0 0 ${WIDTH} ${HEIGHT}"><rect width="100%" height="100%" fill="#fff"/><g font-family="PingFang SC,Noto Sans CJK SC,WenQuanYi Micro Hei,sans-serif" font-size="24">${page}</g></svg>`,
  )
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
  )[0]

/** A PDF with pages that a picture fills. */
function pagesOf(pictures: Buffer[]) {
  const draw = `${PAGE_WIDTH} 0 0 ${PAGE_HEIGHT} 0 0 cm /Picture Do`
  // The first three objects are for all pages, then each page has two.
  const pages = pictures.map((_, at) => 4 + at * 2)
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    `<</Type/Pages/Kids[${pages.map((page) => `${page} 0 R`).join(' ')}]/Count ${pages.length}>>`,
    `<</Length ${draw.length}>>stream\n${draw}\nendstream`,
    ...pictures.flatMap((picture, at) => [
      `<</Type/Page/Parent 2 0 R/MediaBox[0 0 ${PAGE_WIDTH} ${PAGE_HEIGHT}]/Contents 3 0 R/Resources<</XObject<</Picture ${pages[at]! + 1} 0 R>>>>>>`,
      `<</Type/XObject/Subtype/Image/Width ${WIDTH}/Height ${HEIGHT}/ColorSpace/DeviceRGB/BitsPerComponent 8/Filter/DCTDecode/Length ${picture.length}>>stream\n${picture.toString('latin1')}\nendstream`,
    ]),
  ]
  let file = '%PDF-1.4\n'
  const places = objects.map((object, at) => {
    const place = file.length
    file += `${at + 1} 0 obj\n${object}\nendobj\n`
    return `${String(place).padStart(10, '0')} 00000 n \n`
  })
  const [table, size] = [file.length, objects.length + 1]
  return Buffer.from(
    `${file}xref\n0 ${size}\n0000000000 65535 f \n${places.join('')}trailer<</Size ${size}/Root 1 0 R>>\nstartxref\n${table}\n%%EOF`,
    'latin1',
  )
}

/** What the customer has of the order and pays for it, less his deposit: together they are the order's total. */
function rowsOf({ products, depositAmount }: SaleOrder): Sheet['rows'] {
  const goods = products
    .filter(isStillSold)
    .map(({ productInfo: { name }, count, finalAmount }): Sheet['rows'][number] => [
      name,
      `x${count}`,
      `¥${finalAmount}`,
    ])
  return Number(depositAmount) ? [...goods, ['已付定金', '', `-¥${depositAmount}`]] : goods
}

export const drawReceipt = (shop: string, order: SaleOrder, footer: string, logo?: string) =>
  draw(
    {
      heading: shop,
      lines: [
        `销售单号 ${order.showCode}`,
        `${order.sellTime}　${order.customer.name}　${order.mainSeller?.name ?? ''}`,
      ],
      total: `合计 ¥${order.realAmount}`,
      rows: rowsOf(order),
    },
    footer.trim(),
    logo,
  )
export async function printReceipt(shop: string, order: SaleOrder, footer: string, logo?: Uint8Array) {
  const picture =
    logo &&
    `data:image/png;base64,${(await sharp(logo).resize(600, 200, { fit: 'inside' }).png().toBuffer()).toString('base64')}`
  const pages = drawReceipt(shop, order, footer, picture)
  return pagesOf(await Promise.all(pages.map((page) => sharp(Buffer.from(page)).jpeg().toBuffer())))
}
