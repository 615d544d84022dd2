import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { h } from 'vue'
import { mountInPage, startPages, tapText } from '@/components/testing'
import type { GoodListQuery } from '@/models/good/list'
import { useAnswerPage } from '@/shell/testing'
import { pageKey } from '@/shell/page'
import { useAppStore } from '@/store/app'
import { useUserStore } from '@/store/user'
import GoodFilter from './good-filter.vue'

const list = [
  { id: '1', name: 'Alpha', stock: 3, status: 1 },
  { id: '2', name: 'main a', stock: 0, status: 2 },
  { id: '3', name: '总仓', stock: 1, status: 1 },
]
const warehouses = { record: { list }, state: 'ready' as const, reload() {} }

function show(queryRecord?: GoodListQuery, defaultQuery?: object) {
  useAppStore().category = [
    { id: '1', name: '箱包', children: [{ id: '11', name: '手提包', children: [] }] },
    { id: '4', name: '腕表', children: [{ id: '41', name: '机械表', children: [] }] },
  ]
  const bar = mountInPage(GoodFilter, {
    props: { queryRecord, defaultQuery, warehouses },
    global: { provide: { [pageKey as symbol]: { query: {}, route: {}, hooks: { back: new Set() } } } },
  })
  return {
    asked: () => (bar.emitted('change') ?? []).map(([query]) => query as GoodListQuery).at(-1),
  }
}

const cells = () => [...document.querySelectorAll('.cell')].map((cell) => cell.textContent!.trim())

test('a list has one order, and the cells name it', async () => {
  useUserStore().permission.powerList = ['products_manage_sellprice', 'products_manage_peerprice']
  const { asked } = show()
  await tapText('价格排序', '销售价', '从高到低')
  expect(asked()!.shortcut).toEqual({ wareHousrList: [], timeSort: -1, priceSort: 3 })
  expect(cells()).toEqual(['存放仓库', '商品降价', '时间排序', '销售价最高'])
  await tapText('时间排序', '最早到货')
  expect(asked()!.shortcut).toEqual({ wareHousrList: [], timeSort: 4, priceSort: -1 })
  await tapText('商品降价', '同行价降价', '降价最多', '确认')
  expect(asked()!.shortcut).toEqual({
    wareHousrList: [],
    timeSort: -1,
    priceSort: -1,
    priceDown: 2,
    priceDownDetail: 3,
  })
  expect(cells()).toEqual(['存放仓库', '商品降价', '时间排序', '价格排序'])
  await tapText('商品降价', '重置', '确认')
  expect(asked()!.shortcut).toEqual({ wareHousrList: [], timeSort: 1, priceSort: -1 })
})

test('a hidden price gives no order', async () => {
  useUserStore().permission.powerList = [
    'products_manage_costprice',
    'products_manage_costprice_oneself',
    'products_manage_peerprice',
  ]
  show()
  await tapText('价格排序', '同行价')
  for (const name of ['成本价', '销售价']) expect(document.body.textContent).not.toContain(name)
})

test('"全选" takes the warehouses that are listed', async () => {
  const { asked } = show({ shortcut: { wareHousrList: ['3'] } })
  const search = async () => {
    await tapText('存放仓库')
    await page.getByPlaceholder('仓库名称').fill('A')
  }
  await search()
  await tapText('全选', '确认')
  expect(asked()!.shortcut!.wareHousrList).toEqual(['1', '2'])
  await search()
  await tapText('显示冻结仓库', '全选', '全选', '确认')
  expect(asked()!.shortcut!.wareHousrList).toEqual(['1'])
})

test("second-level categories go with the first level, and an opener's warehouse is no filter", async () => {
  const { asked } = show(undefined, {
    category: ['1', '4'],
    childCategory: ['11', '41'],
    wareHousrList: ['3'],
    provider: [{ customerId: '9', name: '王' }],
  })
  await tapText('品类', '箱包', '确认')
  expect(asked()!.select).not.toHaveProperty('wareHousrList')
  expect(asked()!.select).toMatchObject({
    category: [{ parentCategoryId: '4', children: ['41'] }],
    provider: ['9'],
    tagList: { lookNotList: [] },
    status: [],
    source: [],
    shopList: [],
    brand: [],
    buyer: [],
    identifierCode: [],
    maintainerCode: [],
  })
  await tapText('品类', '箱包', '确认')
  expect(asked()!.select!.category).toEqual([
    { parentCategoryId: '4', children: ['41'] },
    { parentCategoryId: '1', children: [] },
  ])
})

test('brands that another page picks are asked for at once', async () => {
  const asked: GoodListQuery[] = []
  await startPages({
    list: { render: () => h(GoodFilter, { onChange: (query: GoodListQuery) => asked.push(query) }) },
    'pages/picker-pages/brand': {
      setup() {
        const { answer } = useAnswerPage()
        return () =>
          h(
            'button',
            {
              onClick: () =>
                answer([
                  { id: '21', name: 'Hermès' },
                  { id: '99', name: 'Moynat' },
                ]),
            },
            '完成',
          )
      },
    },
  })
  await tapText('品牌', '全部品牌', '完成')
  await expect.poll(() => asked.map(({ select }) => select!.brand)).toEqual([['21', '99']])
})
