import { beforeEach, expect, test, vi } from 'vitest'
import { button, startPages, tap } from '@/components/testing'
import { dispatchRefreshEvent } from '@/hooks/refresh-event'
import { toSelect } from '@/layout-components/filtering/filter/filter-table'
import type { B2BOwnProduct } from '@/models/b2b'
import ConfirmPage from '@/pages/modal/confirm.vue'
import type { GoodListItem } from '@/models/good/list'
import type { ProductDetails } from '@/models/good/record'
import { b2bService } from '@/services/b2b'
import { changes } from '@/services/changes'
import { goodService } from '@/services/good'
import { ok } from '@/services/testing'
import { useAnswerPage } from '@/shell/testing'
import { useUserStore } from '@/store/user'
import OwnGoods from './list.vue'
import { ownSections } from './sections'

const good = (id: string, peerPrice: B2BOwnProduct['peerPrice'], more = {}) =>
  ({ id, name: `包${id}`, showCode: `6010000${id}`, peerPrice, productCount: 1, status: 3, ...more }) as B2BOwnProduct

const load = vi.spyOn(b2bService, 'getProductList')
/** The server's answers; what comes of them reaches the list as usual. */
const upload = vi.fn(async (_: Parameters<typeof b2bService.batchUploadProduct>[0]) => ok(null))
const takeDown = vi.fn(async (_: Parameters<typeof b2bService.offShelfProduct>[0]) => ok(null))
const savePrice = vi.fn(async (_: Parameters<typeof goodService.changeGoodPrice>[0]) => ok(null))
vi.spyOn(b2bService, 'batchUploadProduct').mockImplementation(changes('good', upload))
vi.spyOn(b2bService, 'offShelfProduct').mockImplementation(changes('good', takeDown))
vi.spyOn(goodService, 'changeGoodPrice').mockImplementation(changes('good', savePrice))
vi.spyOn(goodService, 'getGoodBaseDetail').mockImplementation(async ({ id }) =>
  ok({ name: `包${id}`, priceInfo: { peerPrice: '100' } } as ProductDetails),
)
const inStock = vi.spyOn(goodService, 'getGoodListNew')
function server(...list: B2BOwnProduct[]) {
  load.mockImplementation(async ({ pageIndex = 1 }: { pageIndex?: number } = {}) =>
    ok({ list: list.slice((pageIndex - 1) * 20, pageIndex * 20), total: list.length }),
  )
  inStock.mockImplementation(async ({ productId }: { productId?: string[] } = {}) => {
    const found = list.filter(({ id }) => productId!.includes(id)) as GoodListItem[]
    return ok({ list: found, total: found.length })
  })
}
beforeEach(() => {
  vi.clearAllMocks()
  useUserStore().permission.powerList = ['products_manage_peerprice']
  vi.spyOn(b2bService, 'getListSummary').mockResolvedValue(ok({ failCount: 2, onSaleCount: 3 }))
})

const all = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)]
const names = () => all('.own-item h2').map(({ textContent }) => textContent)
const chosen = () => all('.own-item [aria-checked=true]').map(({ ariaLabel }) => ariaLabel)
const price = { setup: () => (void useAnswerPage().answer({ price: '5000' }), () => null) }
async function open() {
  await startPages({ list: OwnGoods, 'pages/modal/confirm': ConfirmPage, 'pages/B2B/list/change-price': price })
  await vi.waitFor(() => expect(names()).not.toEqual([]))
}
const sent = async () => {
  await tap('确认上架')
  await vi.waitFor(() => expect(upload).toHaveBeenCalled())
  return upload.mock.lastCall![0].param.map(({ id, peerPrice }) => [id, peerPrice])
}

test('only what costs more than 100 can be offered, and a hidden price gives no verdict', async () => {
  server(good('1', '100'), good('2', '100.01'), good('3', ''), good('4', '***'))
  await open()
  expect(all('.own-item footer').map(({ textContent }) => textContent.trim())).toEqual([
    '同行价未>100改价',
    '信息已完善改价',
    '同行价未>100改价',
  ])
  expect(all('.own-item [role=checkbox]').map(({ ariaLabel }) => ariaLabel)).toEqual(['包1', '包2', '包3'])
  all('.own-item [role=checkbox]')[0]!.click()
  all('.chosen-bar [role=checkbox]')[0]!.click()
  await vi.waitFor(() => expect(chosen()).toEqual(['包2']))
  all('.own-item footer button')[0]!.click()
  await vi.waitFor(() => expect(savePrice).toHaveBeenCalledWith([{ id: '1', price: '5000', priceType: 3, remark: '' }]))
  server(good('1', '5000.00'), good('2', '100.01'))
  await tap('包1')
  expect(await sent()).toEqual([
    ['1', '5000'],
    ['2', '100.01'],
  ])
  await vi.waitFor(() => expect(chosen()).toEqual([]))
})

test('who may not see what peers pay is not offered to choose', async () => {
  useUserStore().permission.powerList = []
  server(good('1', '***'))
  await open()
  expect(all('.chosen-bar')).toEqual([])
})

test('who may not see when goods came in neither reads it nor filters by it', async () => {
  useUserStore().permission.powerList.push('products_businesstime_power')
  server(good('1', '200', { stockInDate: '2026-12-01' }))
  await open()
  expect(document.body.textContent).not.toContain('2026-12-01')
  expect(ownSections.find(({ label }) => label === '入库时间')!.shown!()).toBe(false)
})

test('what was chosen goes out at the price that it has by now, unless it got too cheap or is gone', async () => {
  server(good('1', 900), good('2', 900), good('3', 900), good('4', 900))
  await open()
  await tap('包1', '包2', '包3', '包4')
  dispatchRefreshEvent('good', { type: 'update-good', detail: { id: '1', item: { peerPrice: '800' } } })
  dispatchRefreshEvent('good', { type: 'update-good', detail: { id: '3', item: { peerPrice: '80' } } })
  expect(load).toHaveBeenCalledTimes(1)
  server(good('1', 800), good('2', 700), good('3', 80))
  dispatchRefreshEvent('good')
  await vi.waitFor(() => expect(document.body.textContent).toContain('700'))
  upload.mockResolvedValueOnce({ code: 500, msg: '', data: null })
  expect(await sent()).toEqual([
    ['1', 800],
    ['2', 700],
  ])
  await vi.waitFor(() => expect(load).toHaveBeenCalledTimes(3))
  expect(chosen()).toEqual(['包1', '包2'])

  server(good('1', 800), good('2', 2700)) // a colleague has raised it
  await tap('确认上架')
  await tap('知道了')
  await vi.waitFor(() => expect(document.body.textContent).toContain('2700'))
  expect(upload).toHaveBeenCalledTimes(1)
})

test('what was chosen further down is not left out of the next attempt after a failed one', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const goods = Array.from({ length: 45 }, (_, at) => good(`${at + 101}`, 900))
  server(...goods)
  await open()
  await tap('包101')
  await tap('包102')
  dispatchRefreshEvent('good', { type: 'remove', detail: { id: '102' } }) // deleted on its own page
  const last = () => all('.own-item').at(-1)!
  await vi.waitUntil(() => (last().scrollIntoView(), names().includes('包130')))
  await tap('包130')
  await tap('包131')
  server(...goods.filter(({ id }) => id !== '131')) // a colleague has deleted it
  upload.mockRejectedValueOnce(new Error('no reception'))
  expect((await sent()).map(([id]) => id)).toEqual(['101', '130', '131'])
  await vi.waitFor(() => expect(names()).not.toContain('包130'))
  goods[29]!.peerPrice = 950
  await tap('确认上架')
  await tap('知道了')
  await vi.waitUntil(() => !all('.chosen-bar :disabled').length)
  upload.mockClear()
  expect(await sent()).toEqual([
    ['101', 900],
    ['130', 950],
  ])
})

test('other words ask anew and give up the choice, the same ones do neither', async () => {
  server(good('1', 900))
  await open()
  await tap('包1')
  const words = document.querySelector('input')!
  words.focus()
  words.blur()
  await vi.waitFor(() => expect(chosen()).toEqual(['包1']))
  expect(load).toHaveBeenCalledTimes(1)
  words.focus()
  words.value = 'Kelly'
  words.dispatchEvent(new Event('input'))
  words.blur()
  await vi.waitFor(() =>
    expect(load).toHaveBeenLastCalledWith(expect.objectContaining({ keyWords: 'Kelly', timeSort: 1, status: 1 })),
  )
  await vi.waitFor(() => expect(chosen()).toEqual([]))
})

test('what is taken down, or gets too cheap elsewhere, leaves the uploaded goods', async () => {
  server(good('1', 900), good('2', 900), good('3', 900))
  await open()
  await tap('已上传(3)')
  await vi.waitFor(() => expect(all('.own-item footer')[0]!.textContent).toContain('上传：'))
  // Now and then the first tap comes too early.
  await vi.waitFor(async () => {
    await tap('下架')
    expect(button('确认')).toBeTruthy()
  })
  await tap('确认')
  await vi.waitFor(() => expect(takeDown).toHaveBeenCalledWith({ param: [{ id: '3', productShowCode: '60100003' }] }))
  await vi.waitFor(() => expect(names()).toEqual(['包1', '包2']))
  dispatchRefreshEvent('good', { type: 'update-good', detail: { id: '1', item: { peerPrice: '80' } } })
  dispatchRefreshEvent('good', { type: 'update-good', detail: { id: '2', item: { peerPrice: '800' } } })
  await vi.waitFor(() => expect(names()).toEqual(['包2']))
})

test('the server gets the filter in its own words', () => {
  const filter = {
    stockInStartDate: '2026-01-01',
    brand: [{ id: 'b' }],
    category: ['1'],
    tagList: [
      { id: 't', type: 1 },
      { id: 'u', type: 2 },
    ],
    wareHouseList: [{ id: 'w' }],
    source: ['s'],
    overdue: 1,
  }
  expect(toSelect(ownSections, filter)).toEqual({
    stockInStartDate: '2026-01-01',
    brand: ['b'],
    category: [{ parentCategoryId: '1', children: [] }],
    tagList: { lookList: ['t'], lookNotList: ['u'] },
    wareHousrList: ['w'],
    source: ['s'],
    overdue: 1,
  })
})
