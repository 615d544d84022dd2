import { expect, it } from 'vitest'
import { drawLabel, labelAddress } from './pictures/label'

it('gives a long name a second row on the price tag, and breaks no word for it', () => {
  const lines: [string, string][] = [
    ['商品名称', '香奈儿 Classic Flap 中号 黑色'],
    ['品牌', '香奈儿'],
  ]
  const address = labelAddress({ width: 40, height: 60, head: '', lines, numbers: [], code: '' })
  const label = drawLabel(/([\w-]+)\.png$/.exec(address)![1]!)
  expect([...label.matchAll(/>([^<]+)<\/text>/g)].map(([, row]) => row)).toEqual([
    '商品名称:香奈儿',
    'Classic Flap 中号 黑色',
    '品牌:香奈儿',
  ])
})
