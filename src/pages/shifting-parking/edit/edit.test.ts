import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { tap } from '@/components/testing'
import { GlobalEvents } from '@/configs/events'
import { answers, asked, openForm, pick, row } from '@/layout-components/forms/testing'
import type { GoodListItem, GoodListQuery } from '@/models/good/list'
import type { NewTransfer, StockTransfer } from '@/models/transfer'
import { creates } from '@/services/creates'
import { goodService } from '@/services/good'
import { inventoryService } from '@/services/inventory'
import { ok } from '@/services/testing'
import { bus } from '@/shell'
import { toUrl } from '@/shell/address'
import type { ApiResponse, PageData } from '@/utils/request/types'
import Edit from './edit.vue'

const logistics = 'pages/shifting-parking/edit/logistics'
const picker = 'pages/picker-pages/shifting-batch-picker'
const open = (query: string) => openForm(Edit, query, { asks: [logistics, picker], next: [] })
const product = {
  id: 'g1',
  name: 'Kelly',
  showCode: '1',
  imgUrl: '',
  shopName: '',
  wareHouse: '',
  sellPrice: '9',
  costPrice: '***',
  count: '1',
}
const shipment = { mode: 2, expressNo: 'SF1234567890123', tailNumber: '', imgUrl: '', memo: '' }
const record = (answer: '是' | '否') =>
  [...row('记录物流')!.querySelectorAll<HTMLElement>('[role=radio]')]
    .find(({ textContent }) => textContent.trim() === answer)!
    .click()

beforeEach(() => void vi.spyOn(inventoryService, 'getTransferList').mockResolvedValue(ok({ list: [], total: 0 })))

/** Lets the server answer new transfers. */
function answerNew(answer: () => Promise<ApiResponse> = async () => ok(null)) {
  const send = vi.fn((_: NewTransfer) => answer())
  vi.spyOn(inventoryService, 'addTransferInfo').mockImplementation(
    creates('transfer', send, { what: '移库单', look() {} }),
  )
  return send
}

test('a delivery is sent only while it is recorded, and begins anew each time', async () => {
  const send = answerNew(async () => ({ code: 500, msg: '', data: null }))
  await open(toUrl('', { product, warehouseId: 'w1', warehouseName: '徐汇门店仓' }).slice(1))
  await tap('确认移库')
  await vi.waitFor(() =>
    expect(send).toHaveBeenLastCalledWith({
      warehouseId: 'w1',
      memo: '',
      inTransitStatus: 2,
      products: [{ id: 'g1', count: '1' }],
    }),
  )

  record('是')
  await vi.waitFor(() => expect(row('物流信息')!.textContent).toContain('自提'))
  await pick('物流信息', logistics, shipment)
  await tap('确认移库')
  await vi.waitFor(() => expect(send).toHaveBeenLastCalledWith(expect.objectContaining({ shipment })))
  record('否')
  await vi.waitFor(() => expect(row('物流信息')).toBeNull())
  record('是')
  await vi.waitFor(() => expect(row('物流信息')!.textContent).toContain('自提'))
})

test.each([
  ['sold', [{ id: 'g1', name: 'Kelly', status: 4 }], '', '「Kelly」商品已下架，暂时不能移库'],
  ['deleted', [], '该商品已被删除', '「Kelly」已被删除，暂时不能移库'],
])('an item that was %s since its page was opened is named at the top', async (_, list, msg, notice) => {
  const page = { list, total: list.length } as PageData<GoodListItem>
  vi.spyOn(goodService, 'getGoodListNew').mockResolvedValue(ok(page))
  vi.spyOn(goodService, 'getGoodDetail').mockResolvedValue({ code: 500, msg, data: null })
  await open(toUrl('', { product }).slice(1))
  await vi.waitFor(() => expect(document.body.textContent).toContain(notice))
})

test('goods move back with the delivery that they came with; leaving asks', async () => {
  const info = {
    id: 'g1',
    name: 'Kelly',
    showCode: '1',
    imgUrl: '',
    shop: { name: '' },
    source: { name: '' },
    warehouse: { name: '' },
    costPrice: 1,
    sellPrice: 2,
    count: 2,
  }
  const transfer = {
    id: 't1',
    inTransitStatus: 1,
    memo: '周五到店',
    shipment: { id: 's1', ...shipment },
    products: [{ warehouseId: 'w1', warehouseName: '', count: 2, productInfo: [info] }],
  } as StockTransfer
  vi.spyOn(inventoryService, 'getFindGoodDetail').mockResolvedValue(ok(transfer))
  const send = vi.spyOn(inventoryService, 'addBacktrackInfo').mockResolvedValue({ code: 500, msg: '', data: null })
  const shell = await open('id=t1')
  await tap('移回原库')
  await vi.waitFor(() =>
    expect(send).toHaveBeenCalledWith({
      id: 't1',
      inTransitStatus: 2,
      shipment: transfer.shipment,
      products: [{ id: 'g1', count: '2' }],
    }),
  )

  send.mockReturnValue(new Promise(() => {})) // it may still be refused
  await tap('移回原库')
  await vi.waitFor(() => expect(send).toHaveBeenCalledTimes(2))
  answers['pages/modal/confirm'] = 'cancel'
  document.querySelector<HTMLElement>('[aria-label=返回]')!.click()
  await vi.waitFor(() => expect(asked).toEqual(['是否确认退出移库？']))
  expect(shell.state.stack.length).toBe(2)
  answers['pages/modal/confirm'] = 'confirm'
  document.querySelector<HTMLElement>('[aria-label=返回]')!.click()
  await vi.waitFor(() => expect(shell.state.stack.length).toBe(1))
})

test('the pieces that are left go, after the user has seen how many, also on the pages below', async () => {
  const changed = vi.fn()
  onTestFinished(bus.on(GlobalEvents.REFRESH_EVENT, (keys) => changed(keys)))
  const send = answerNew()
  const left = { id: 'g1', productCount: 2 } as GoodListItem
  vi.spyOn(goodService, 'getGoodListNew').mockResolvedValue(ok({ list: [left], total: 1 }))
  await open(toUrl('', { product: { ...product, count: '3' }, warehouseId: 'w3', warehouseName: '杭州仓' }).slice(1))
  await tap('确认移库')
  await vi.waitFor(() => expect(asked).toEqual([expect.stringContaining('件数刚有变动')]))
  expect(changed).toHaveBeenCalledWith(expect.arrayContaining(['good', 'goodPage']))
  expect(send).not.toHaveBeenCalled()
  await tap('确认移库')
  await vi.waitFor(() =>
    expect(send).toHaveBeenCalledWith(expect.objectContaining({ products: [{ id: 'g1', count: '2' }] })),
  )
})

test('of all goods of a list those go that lie elsewhere, after the user has seen how many', async () => {
  const send = answerNew()
  // The last one lies in another shop, whose warehouse has the same name.
  const places = ['直播间仓', '柜台', '柜台', '柜台']
  const goods = places.map((wareHouse, at) => ({ id: `g${at}`, name: '', wareHouse, productCount: 1 }) as GoodListItem)
  answers[picker] = goods
  vi.spyOn(goodService, 'getGoodListNew').mockImplementation((query: GoodListQuery = {}) => {
    const list = query.shortcut?.wareHousrList?.[0] === 'w1' ? goods.slice(1, 3) : goods
    return Promise.resolve(ok({ list, total: list.length }))
  })
  await open(toUrl('', { warehouseId: 'w1', warehouseName: '柜台' }).slice(1))
  await tap('搜索')
  await vi.waitFor(() => expect(document.body.textContent).toContain('共4件'))
  await tap('确认移库')
  await vi.waitFor(() => expect(asked).toEqual([expect.stringContaining('2件商品已在目标仓库')]))
  expect(send).not.toHaveBeenCalled()
  await tap('确认移库')
  await vi.waitFor(() => {
    expect(send).toHaveBeenCalledWith(
      expect.objectContaining({
        products: [
          { id: 'g0', count: '1' },
          { id: 'g3', count: '1' },
        ],
      }),
    )
  })
})

test('who would move goods back that a colleague has moved back is told so at once', async () => {
  const transfer = { id: 't1', isBack: true, products: [] as StockTransfer['products'] } as StockTransfer
  vi.spyOn(inventoryService, 'getFindGoodDetail').mockResolvedValue(ok(transfer))
  const shell = await open('id=t1')
  await vi.waitFor(() => expect(shell.state.stack.length).toBe(1))
  expect(asked).toEqual(['该移库单已移回原库'])
})
