/*
 * Mounts the parts that describe an item on its page and checks their text: what is going on with
 * it, its tags and the rows of what is known. The cases change a few fields of a sample item, and
 * the expected text follows from those. An expected undefined stands for a row that must be
 * missing.
 */
import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import type { ProductBase, ProductDetails } from '@/models/good/record'
import { mountInPage } from '@/components/testing'
import { useUserStore } from '@/store/user'
import { base, details } from '../testing'
import DetailBaseInfo from './detail-base-info.vue'
import DetailCard from './detail-card.vue'
import DetailStatus from './detail-status.vue'

test.each<[Partial<ProductDetails>, string]>([
  [{}, ''],
  [{ maintainStatus: 3, checkStatus: 1 }, '养护中 · 盘点中'],
  [
    { identifyStatus: 1, maintainStatus: 1, costPaymentStatus: 2, isBooked: 1, isMatched: 1 },
    '成本已付鉴定通过 · 已养护预订',
  ],
  [{ isMatched: 1, confirmStatus: 1 }, '找货'],
])('what is going on with %j: %s', (special, shown) =>
  expect(mountInPage({ render: () => h('div', h(DetailStatus, { detail: details(special) })) }).text()).toBe(shown),
)

test('tags beyond one row are folded', async () => {
  // Lengths in rem follow this size, so the layout below doesn't hang on the browser's default.
  document.documentElement.style.fontSize = '50px'
  const tags = (length: number) => Array.from({ length }, (_, id) => ({ id: String(id), name: `标签${id}` }))
  const card = mountInPage(DetailCard, { props: { detail: details(), tagList: tags(2) } })
  const clip = card.get<HTMLElement>('.clip').element
  // Two tags fit into one row and need no button.
  expect(card.text()).not.toContain('展开')
  await card.setProps({ tagList: tags(30) })
  // The button may appear some time after the tags have changed, hence the wait. It counts all 30
  // tags, not just the folded ones.
  await vi.waitFor(() => expect(card.text()).toContain('展开(30)'))
  // Taken before the click, since unfolding changes the height of the same element.
  const folded = clip.offsetHeight
  await card.get('[aria-expanded]').trigger('click')
  expect(card.text()).toContain('收起')
  expect(clip.offsetHeight).toBeGreaterThan(2 * folded)
})

/**
 * Answers undefined if no row has this label.
 */
const label = (view: ReturnType<typeof mountInPage>, name: string) =>
  view.findAll('.row').find((row) => row.get('.label').text() === name)
test.each<[string, Partial<ProductBase>, Record<string, string | undefined>]>([
  [
    'on the shelf',
    { onSaleDate: '2026-12-01', offSaleDate: '2026-11-01' },
    { 上架时间: '2026-12-01', 下架时间: undefined, 到货时间: undefined, 质检单: undefined },
  ],
  ['of a hidden customer', { provider: { id: '1', name: '宋知夏', codeName: '***' } }, { 商品来源方: '宋知夏(***)' }],
  [
    'with an empty attribute',
    {
      choosable: [
        { key: '五金', value: '' },
        { key: '刻字', value: 'D' },
      ],
    },
    { 五金: undefined, 刻字: 'D' },
  ],
])('what is known about an item %s', (_, special, rows) => {
  const view = mountInPage(DetailBaseInfo, { props: { id: '7', status: 3, detail: base(special) } })
  // The name is compared along with the value so that a failure tells which row it was.
  for (const [name, value] of Object.entries(rows))
    expect([name, label(view, name)?.get('.value').text()]).toEqual([name, value])
  expect(view.find('.row .base-icon').exists()).toBe(false)
})

test('who may not know when goods were bought and sold sees only when they left the shelf', () => {
  // Under these rights the times of arrival, stocking and shelving are masked, while 下架时间 stays
  // readable and the quality remark appears.
  useUserStore().permission.powerList = ['products_businesstime_power', 'quality_manage']
  const detail = base({ stockInDate: '2026-12-01', offSaleDate: '2026-12-05' })
  const view = mountInPage(DetailBaseInfo, {
    props: { id: '7', status: 4, detail, qualityId: '3', qualityRemark: '一二三四五六七八九十十一' },
  })
  // The remark of twelve characters is cut to ten.
  expect(
    ['到货时间', '入库时间', '上架时间', '下架时间', '质检单'].map((name) => label(view, name)!.get('.value').text()),
  ).toEqual(['***', '***', '***', '2026-12-05', '一二三四五六七八九十'])
})
