import { expect, it } from 'vitest'
import { contents, labelText, sizes } from './store/labels'
import { type LabelText, drawLabel, labelAddress } from './pictures/label'

/** The texts of a drawn label. */
function rowsOf(label: LabelText) {
  const drawn = drawLabel(/([\w-]+)\.png$/.exec(labelAddress(label))![1]!)
  return [...drawn.matchAll(/>([^<]+)<\/text>/g)].map(([, row]) => row!)
}

it('gives a long name a second row on the price tag, and breaks no word for it', () => {
  const lines: [string, string][] = [
    ['商品名称', '香奈儿 Classic Flap 中号 黑色'],
    ['品牌', '香奈儿'],
  ]
  expect(rowsOf({ width: 40, height: 60, head: '', lines, numbers: [], code: '' })).toEqual([
    '商品名称:香奈儿',
    'Classic Flap 中号 黑色',
    '品牌:香奈儿',
  ])
})

it.each(sizes)('shows prices in yuan, a long number whole and nothing empty on a label of $sizeName', ({ sizeId }) => {
  const shopNumber = 'JA-2027-HERMES-KELLY28-0001'
  const template = {
    id: '1',
    templateName: '',
    printerType: '1',
    sizeChartId: sizeId,
    templateStatus: 1 as const,
    showCodeMode: 1 as const,
    fitType: [],
    printContents: contents.flat().map(({ id }) => id),
  }
  const rows = rowsOf(
    labelText(template, {
      name: 'Kelly 28',
      brand: '爱马仕',
      newOrOld: '',
      sellPrice: '1280000',
      peerPrice: '0',
      stockInDate: '2026-10-01',
      number: '56354125',
      shopNumber,
      merchant: '',
    }),
  )
  expect(rows.slice(0, 4)).toEqual(['商品名称:Kelly 28', '品牌:爱马仕', '销售价:¥1280000', '入库时间:2026-10-01'])
  expect(rows.slice(4).join('')).toContain(shopNumber)
  expect(Math.max(...rows.slice(4).map((row) => row.length))).toBeLessThan(14) // as many as there is room for
})
