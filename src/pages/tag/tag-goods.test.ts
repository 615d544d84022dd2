import { beforeEach, expect, test, vi } from 'vitest'
import { h } from 'vue'
import { mountInPage, startPages, openPage } from '@/components/testing'
import { dispatchRefreshEvent } from '@/hooks/refresh-event'
import { goodService } from '@/services/good'
import { ok } from '@/services/testing'
import { wareHouseService } from '@/services/warehouse'
import TagRecordProduct from './components/tag-record-product.vue'
import TagRecords from './components/tag-records.vue'
import TagDetail from './tag-detail.vue'

const good = {
  id: '7',
  name: '手袋',
  sellPrice: '***',
  costPrice: 0,
  productCount: 1,
  operator: '陈浩',
  stockInDate: '2026-12-20 10:00',
  tagList: Array.from({ length: 30 }, (_, at) => `标签${at}`),
}
const goods = vi.spyOn(goodService, 'GetProductScreenListV2')
const found = vi.spyOn(goodService, 'getGoodListNew')
vi.spyOn(wareHouseService, 'loadWareHouse').mockResolvedValue(ok({ list: [], total: 0 }))
beforeEach(() => {
  document.documentElement.style.fontSize = '50px'
  goods.mockReset().mockImplementation(async () => ok({ list: [{ ...good }], total: 1, stock: 4 }) as never)
  found.mockReset().mockImplementation(async () => ok({ list: [{ ...good }], total: 1 }) as never)
})

const Other = { render: () => 'other' }
const pages = {
  opener: Other,
  tag: TagDetail,
  records: TagRecords,
  'pages/good/detail/detail': Other,
  'pages/tag/components/tag-record-product': TagRecordProduct,
}
const text = (path: string) => document.querySelector(`[data-path="${path}"]`)?.textContent?.replace(/\s/g, '') ?? ''
const click = (path: string, selector: string) =>
  document.querySelector<HTMLElement>(`[data-path="${path}"] ${selector}`)!.click()

test('the goods of a tag say who moved them and when, also after an item was edited above them; only a change of their number asks again', async () => {
  await startPages(pages)
  await openPage('tag', { item: { id: '3', name: '新到' } })
  await vi.waitFor(() =>
    expect(text('tag')).toMatch(
      /库存：4件商品：1件.*\*\*\*\/销售-\/成本x1操作人:陈浩操作时间:2026-12-2010:00.*移出商品移入商品/,
    ),
  )
  expect(goods.mock.calls).toEqual([
    [{ pageIndex: 1, pageSize: 20, tagId: '3', select: { sortType: 1, isDesc: true } }],
  ])

  dispatchRefreshEvent('good', {
    type: 'update-good',
    detail: { id: '7', item: { name: '旅行袋', stockInDate: '2020-01-01' } },
  })
  await vi.waitFor(() => expect(text('tag')).toMatch(/旅行袋.*操作时间:2026-12-20/))
  expect(goods).toHaveBeenCalledTimes(1)
  dispatchRefreshEvent('good', { type: 'remove', detail: { id: '7' } })
  await vi.waitFor(() => expect(goods.mock.calls.at(-1)).toEqual([expect.objectContaining({ pageIndex: 1 })]))
})

test('many tags of an item fold, and a tap on them does not open it', async () => {
  await startPages(pages)
  const opened = () => document.querySelectorAll('[data-path="pages/good/detail/detail"]').length
  await openPage('tag', { item: { id: '3', name: '新到' }, isStart: false })
  await vi.waitFor(() => expect(text('tag')).toContain('展开(30)'))
  expect(text('tag')).not.toContain('移出商品')
  click('tag', 'li')
  click('tag', '.folding-tags button')
  await vi.waitFor(() => expect(text('tag')).toContain('收起'))
  expect(opened()).toBe(0)
  click('tag', '.name')
  await vi.waitFor(() => expect(opened()).toBe(1))
})

test.each([
  ['1', '移入'],
  [2, '移出'],
])('a move of type %s leads to its goods, with its person and time instead of theirs', async (productType, way) => {
  vi.spyOn(goodService, 'loadSingleTagRecordList').mockResolvedValue(
    ok([{ tagRecordType: '4', operateTime: '', operator: '', specificContent: '' }]),
  )
  const moves = vi.spyOn(goodService, 'loadGoodsRecord').mockResolvedValue(
    ok({
      data: [
        {
          tagname: '新到',
          prouctnum: 1,
          operator: '周敏',
          productIds: ['7'],
          productType,
          operateTime: '2026-12-24 09:00',
        },
      ],
      total: 1,
    }),
  )
  await startPages({ ...pages, records: { render: () => h(TagRecords, { id: '3' }) } })
  await openPage('records')
  await vi.waitFor(() => expect(text('records')).toContain('冻结标签'))
  click('records', '[role=tab]:last-child')
  await vi.waitFor(() => expect(text('records')).toContain(`${way}商品`))
  expect(moves).toHaveBeenLastCalledWith({ tagname: '', id: '3', pageIndex: 1, pageSize: 20 })
  click('records', '.row')
  await vi.waitFor(() => expect(text('pages/tag/components/tag-record-product')).toMatch(`${way}列表`))
  await vi.waitFor(() =>
    expect(text('pages/tag/components/tag-record-product')).toContain(`操作人:周敏${way}时间:2026-12-2409:00`),
  )
  expect(found).toHaveBeenLastCalledWith(expect.objectContaining({ productId: ['7'] }))
})

test('a move without goods does not show all goods', async () => {
  const view = mountInPage(TagRecordProduct)
  await vi.waitFor(() => expect(view.text()).toContain('暂无内容哦~'))
  expect(found).not.toHaveBeenCalled()
})
