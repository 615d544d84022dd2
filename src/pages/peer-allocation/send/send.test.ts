/*
 * Plays the sending side of a peer allocation in a browser: choosing a price type, choosing goods,
 * creating the batch, and later deleting it or renewing its code. The rights of the user and the
 * answers of the spied services set the scene, and the tests check what is shown, what is sent and
 * what reaches the clipboard. The fields of the setting page are handed to the goods page as a
 * parameter, so the tests of the goods page can start there without filling in a form.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { startPages, openPage, tapText } from '@/components/testing'
import {
  type AllocationDetail,
  type AllocationQuery,
  type NewAllocation,
  type PeerAllocation,
  AllocationType,
} from '@/models/allocation'
import type { GoodListItem } from '@/models/good/list'
import type { GoodForm } from '@/models/good/record'
import Confirm from '@/pages/modal/confirm.vue'
import { allocationService } from '@/services/allocation'
import { goodService } from '@/services/good'
import { ok } from '@/services/testing'
import { wareHouseService } from '@/services/warehouse'
import { useUserStore } from '@/store/user'
import type { ApiResponse } from '@/utils/request/types'
import Detail from './detail.vue'
import SelectGood from './select-good.vue'
import Setting from './setting.vue'

const blank = { render: () => '' }
beforeEach(() => {
  // The clipboard is spied on as well, so restoring also keeps a code copied in one test from
  // counting in another.
  vi.restoreAllMocks()
  vi.spyOn(console, 'error').mockReturnValue()
})

test('only prices that the user may see can be given away, his own kinds by their names', async () => {
  // Covers the peer price and the shop's own kinds, but neither cost, sale nor live price.
  useUserStore().permission.powerList = ['products_manage_peerprice', 'products_manage_otherprice']
  vi.spyOn(goodService, 'getGoodConfigsInEdit').mockResolvedValue(
    ok({ priceTypeStatus: 1, priceList: [{ id: '9', groupKey: 'OtherPrice2', groupName: '会员价' }] } as GoodForm),
  )
  await startPages({ home: blank, setting: Setting })
  await openPage('setting')
  await page.getByText('请选择', { exact: true }).first().click()
  await expect.element(page.getByText('会员价')).toBeVisible()
  // `query` gives null where nothing is found and does not wait. The visible 会员价 above shows that
  // the choice is open, so names missing now are really not offered, and of the four only 同行价 is
  // left.
  expect(
    ['成本价', '销售价', '同行价', '直播价'].filter((name) => page.getByText(name, { exact: true }).query()),
  ).toEqual(['同行价'])
})

test('who may see no price at all is told why there is none to choose', async () => {
  useUserStore().permission.powerList = []
  await startPages({ home: blank, setting: Setting })
  await openPage('setting')
  await expect.element(page.getByText('暂无权限，请联系管理员')).toBeVisible()
})

/** Lets the server answer new batches. */
function answerNew(answer: () => Promise<ApiResponse<string>> = async () => ok('87654321')) {
  // The parameter is declared, though unused, so that the recorded calls have the type of a new
  // batch and tests can read `products` from them.
  const add = vi.fn((_: NewAllocation) => answer())
  vi.spyOn(allocationService, 'addAllocation').mockImplementation(add)
  return add
}

test('a batch goes to a peer with what was entered, and its code is copied', async () => {
  const add = answerNew()
  vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue()
  vi.spyOn(wareHouseService, 'getSelectList').mockResolvedValue(ok({ list: [] }))
  vi.spyOn(allocationService, 'getCanBeAllocationProducts').mockResolvedValue(
    ok({
      list: ['1', '2'].map((id) => ({ id, name: `包${id}`, peerPrice: 900 }) as unknown as GoodListItem),
      total: 2,
    }),
  )
  const shell = await startPages({ home: blank, setting: blank, goods: SelectGood })
  await openPage('setting')
  // Price type 3 goes with `peerPrice`, hence the 900 awaited below. The remark has characters
  // with a meaning in URLs and a line break, and must reach the server unchanged.
  const fields = { priceType: 3, imgType: 1, hasOldProductShowCode: 1, remark: 'A & 5%\n#' }
  await openPage('goods', { fields })
  await expect.element(page.getByText('900').first()).toBeVisible()
  await tapText('全选')
  await tapText('确认调拨')
  // Both the goods page and the setting page under it have to be left once the batch is created.
  await vi.waitUntil(() => shell.top()!.route.path === 'home')
  expect(add).toHaveBeenCalledExactlyOnceWith({ ...fields, products: ['1', '2'] })
  // Waits, because the code may be copied only after the pages have closed.
  await vi.waitFor(() => expect(navigator.clipboard.writeText).toHaveBeenCalledWith('87654321'))
})

test('goods at a price that the user may not see are named before they are sent', async () => {
  const add = vi.spyOn(allocationService, 'addAllocation')
  vi.spyOn(wareHouseService, 'getSelectList').mockResolvedValue(ok({ list: [] }))
  // A price that the user may not see comes as `***`. Price type 1 goes with `costPrice`, so this
  // item has no price that could be given away, and the batch must be stopped before it is sent.
  vi.spyOn(allocationService, 'getCanBeAllocationProducts').mockResolvedValue(
    ok({ list: [{ id: '1', name: '包1', costPrice: '***' } as GoodListItem], total: 1 }),
  )
  await startPages({ home: blank, goods: SelectGood })
  await openPage('goods', { fields: { priceType: 1, imgType: 1, hasOldProductShowCode: 2, remark: '' } })
  await expect.element(page.getByText('***')).toBeVisible()
  await tapText('全选')
  await tapText('确认调拨')
  await expect.element(page.getByText('暂无「包1」的价格权限')).toBeVisible()
  expect(add).not.toHaveBeenCalled()
})

test('goods without a price go to a peer for nothing only if the user wants that', async () => {
  const add = answerNew()
  vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue()
  vi.spyOn(wareHouseService, 'getSelectList').mockResolvedValue(ok({ list: [] }))
  // The index becomes the id and part of the name. Only 包0 has a price, and `0.00` counts as none,
  // so the question names 包1 as the first of 2 items.
  const prices = ['900', '', '0.00']
  vi.spyOn(allocationService, 'getCanBeAllocationProducts').mockResolvedValue(
    ok({
      list: prices.map((peerPrice, id) => ({ id: `${id}`, name: `包${id}`, peerPrice }) as GoodListItem),
      total: 3,
    }),
  )
  await startPages({ home: blank, setting: blank, goods: SelectGood, 'pages/modal/confirm': Confirm })
  await openPage('goods', { fields: { priceType: 3, imgType: 1, hasOldProductShowCode: 2, remark: '' } })
  await expect.element(page.getByText('900')).toBeVisible()
  await tapText('全选')
  await tapText('确认调拨')
  await expect.element(page.getByText('「包1」等 2 件商品没有调拨价')).toBeVisible()
  await tapText('取消')
  // Cancelling sends nothing but keeps the selection: the next tap confirms without choosing
  // again, and all three ids are sent, also those without a price.
  expect(add).not.toHaveBeenCalled()
  await tapText('确认调拨')
  await tapText('仍要调拨')
  await vi.waitFor(() => expect(add.mock.calls[0]![0].products).toEqual(['0', '1', '2']))
})

test('a batch is deleted also after a colleague has renewed its code', async () => {
  vi.spyOn(allocationService, 'getAllocationDetail').mockResolvedValue(
    ok({ list: [], total: 0, allTotal: 0, returnTotal: 0, totalAmount: 0, setting: {} } as unknown as AllocationDetail),
  )
  // A search with keywords finds nothing, as the code 12345678 that the page was opened with is no
  // longer valid. Without keywords batch 7 comes up under its new code, so it has to be recognised
  // by its id.
  vi.spyOn(allocationService, 'getAllocationList').mockImplementation(async (query) =>
    ok(
      (query as AllocationQuery).keyWords
        ? { list: [], total: 0 }
        : { list: [{ id: '7', fetchCode: '87654321' } as PeerAllocation], total: 1 },
    ),
  )
  const remove = vi.spyOn(allocationService, 'removeAllocation').mockResolvedValue(ok(null))
  await startPages({ home: blank, detail: Detail, 'pages/modal/confirm': Confirm })
  await openPage('detail', { id: '7', status: 2, code: '12345678' })
  await page.getByRole('button', { name: '删除' }).click()
  await tapText('确认')
  await vi.waitFor(() => expect(remove).toHaveBeenCalledExactlyOnceWith({ id: '7' }))
})

test('a code that a colleague has made anew is taken over, not voided by another one', async () => {
  vi.spyOn(allocationService, 'getAllocationDetail').mockResolvedValue(
    ok({ list: [], total: 0, fetchCode: '12345678', setting: {} } as unknown as AllocationDetail),
  )
  // Sets what the list says about batch 7. A second call replaces the first answer, which is how
  // the batch changes while the page is open.
  const isNow = (sendStatus: number, fetchCode: string) =>
    vi
      .spyOn(allocationService, 'getAllocationList')
      .mockResolvedValue(ok({ list: [{ id: '7', sendStatus, fetchCode } as PeerAllocation], total: 1 }))
  // Would answer a code of its own, 11111111, so a needless renewal could not be mistaken for the
  // colleague's code.
  const renew = vi.spyOn(allocationService, 'refreshAllocationCode').mockResolvedValue(ok('11111111'))
  const copy = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue()
  isNow(AllocationType.overtime, '12345678')
  await startPages({ home: blank, detail: Detail })
  await openPage('detail', { id: '7', status: AllocationType.overtime, code: '12345678' })
  await expect.element(page.getByText('生成新的取件码')).toBeVisible()
  // Meanwhile the batch is valid again under another code, while the page still shows it as
  // expired. The tap therefore has to ask the list before it renews, and copies the code it finds
  // there.
  isNow(AllocationType.allocating, '87654321')
  await tapText('生成新的取件码')
  await vi.waitFor(() => expect(copy).toHaveBeenCalledWith('87654321'))
  // The button for copying shows that the page has also taken over the new state, not just the
  // code.
  await expect.element(page.getByText('复制取件码', { exact: true })).toBeVisible()
  expect(renew).not.toHaveBeenCalled()
})
