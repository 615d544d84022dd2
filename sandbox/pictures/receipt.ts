import sharp from 'sharp'
import type { SaleOrder } from '@/models/order/record'
import { escaped } from './label.ts'

const [WIDTH, HEIGHT] = [840, 1190] // A5 at two dots a point

function drawReceipt(shop: string, { showCode, sellTime, customer, products, realAmount, mainSeller }: SaleOrder) {
  const text = (x: number, y: number, content: unknown, more = '') => `<text x="${x}" y="${y}" ${more}>${escaped(String(content))}</text>`
  const rows = products.slice(0, 12).map(({ productInfo, count, dealPrice }, at) =>
    text(60, 330 + at * 56, productInfo.name.slice(0, 24)) + text(620, 330 + at * 56, `x${count}`) + text(780, 330 + at * 56, `¥${dealPrice}`, 'text-anchor="end"'))
  const end = 330 + rows.length * 56
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${WIDTH}" height="${HEIGHT}"><rect width="100%" height="100%" fill="#fff"/>
<g font-family="PingFang SC,Noto Sans CJK SC,WenQuanYi Micro Hei,sans-serif" font-size="24">${text(420, 100, shop, 'text-anchor="middle" font-size="40" font-weight="700"')}
${text(60, 180, `销售单号 ${showCode}`)}${text(60, 220, `${sellTime}　${customer.name}　${mainSeller?.name ?? ''}`)}<path d="M60 260H780M60 ${end}H780" stroke="#000"/>${rows.join('')}
${text(780, end + 60, `合计 ¥${realAmount}`, 'text-anchor="end" font-size="32" font-weight="700"')}</g></svg>`
}

/** A PDF of one page that a picture fills. */
function pageOf(picture: Buffer) {
  const draw = `${WIDTH / 2} 0 0 ${HEIGHT / 2} 0 0 cm /Picture Do`
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    `<</Type/Page/Parent 2 0 R/MediaBox[0 0 ${WIDTH / 2} ${HEIGHT / 2}]/Contents 4 0 R/Resources<</XObject<</Picture 5 0 R>>>>>>`,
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
  return Buffer.from(`${file}xref\n0 6\n0000000000 65535 f \n${places.join('')}trailer<</Size 6/Root 1 0 R>>\nstartxref\n${table}\n%%EOF`, 'latin1')
}

export const printReceipt = async (shop: string, order: SaleOrder) => pageOf(await sharp(Buffer.from(drawReceipt(shop, order))).jpeg().toBuffer())
