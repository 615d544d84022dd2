/*
 * Plays the receiving side of a peer allocation in a browser, from typing the code to taking the
 * goods in or returning them. Spied services decide what the server answers, when, or that it
 * fails, while neighbouring pages are stubs. The tests of the storing form first set the batch
 * with `isNow`, then let `fillSetting` fill in the form, and tap one of the two saving buttons
 * themselves. What they check is mostly which request goes out, how often, and which page is on
 * top afterwards.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { onMounted } from 'vue'
import { startPages, openPage, tapText } from '@/components/testing'
import {
  type AllocationDetail,
  type PeerAllocation,
  type ReceivedGoods,
  type StoredSetting,
  ExtractState,
} from '@/models/allocation'
import Confirm from '@/pages/modal/confirm.vue'
import { allocationService } from '@/services/allocation'
import { customerService } from '@/services/customer'
import { ok } from '@/services/testing'
import { goBack, usePage } from '@/shell'
import { useAnswerPage } from '@/shell/testing'
import { useUserStore } from '@/store/user'
import Detail from './detail.vue'
import ExtractDetail from './extract-detail.vue'
import Drawer from './receive-drawer.vue'
import Setting from './setting.vue'

const blank = { render: () => null }
beforeEach(() => {
  // Puts the real methods back, so that an answer set in one test can't reach the next. Errors are
  // then kept out of the console, as some tests let requests fail on purpose.
  vi.restoreAllMocks()
  vi.spyOn(console, 'error').mockReturnValue()
})

async function enter(code: string) {
  const shell = await startPages({
    home: blank,
    drawer: Drawer,
    'pages/modal/confirm': Confirm,
    'pages/peer-allocation/receive/extract-detail': {
      // The id is read once during setup and then rendered, so that a text such as 批次7 shows which
      // batch was opened.
      setup: () =>
        (
          (id) => () =>
            `批次${id}`
        )(usePage().query.id),
    },
  })
  await openPage('drawer')
  await page.getByRole('textbox').fill(code)
  return shell
}

// Each case gives the server's answer, a text that must appear and the path of the page that is on
// top in the end.
test.each([
  [{ result: 2, remainNumber: 4 }, '取件码错误，本日已错误 4 次', 'drawer'],
  [{ result: 4 }, '取件码已提取', 'drawer'],
  [{ result: 5 }, '取件码已过期', 'drawer'],
  [{ result: 3, riskTime: '2026-02-10 09:30' }, '2026-02-10 09:30后', 'pages/modal/confirm'],
  [{ result: 1, id: '7' }, '批次7', 'pages/peer-allocation/receive/extract-detail'],
])('a code that is answered %o', async (answer, text, path) => {
  vi.spyOn(allocationService, 'extractAllocation').mockResolvedValue(ok(answer))
  // The shop has no batch for the code, so result 4 ends with a message in the drawer. The next
  // test gives the same result with a batch in the list.
  vi.spyOn(allocationService, 'getAllocationList').mockResolvedValue(ok({ list: [], total: 0 }))
  const shell = await enter('12345678')
  await userEvent.keyboard('{Enter}')
  await expect.element(page.getByText(text)).toBeVisible()
  // Two pages are left in each case: home and the one named. So the dialog and the goods take the
  // place of the drawer and do not lie over it.
  expect([shell.top()!.route.path, shell.state.stack.length]).toEqual([path, 2])
})

test('a code that a colleague or an attempt without an answer has spent leads to its goods', async () => {
  const extract = vi.spyOn(allocationService, 'extractAllocation').mockResolvedValue(ok({ result: 4 }))
  vi.spyOn(allocationService, 'getAllocationList').mockResolvedValue(
    ok({ list: [{ id: '7' } as PeerAllocation], total: 1 }),
  )
  await enter('12345678 ') // as it was copied from a message
  await tapText('确认')
  await expect.element(page.getByText('批次7')).toBeVisible()
  expect(extract).toHaveBeenCalledWith({ code: '12345678' }) // five wrong codes would lock the shop out for a day
})

test('what its sender has taken off the shelf meanwhile is marked', async () => {
  // Kelly gets storage status 3 and Birkin 4, of which only 4 counts as off the shelf.
  const goods = ['Kelly', 'Birkin'].map((name, at) => ({ productCode: name, name, storageStatus: 3 + at }))
  vi.spyOn(allocationService, 'getAllocationDetail').mockResolvedValue(
    ok({ list: goods, total: 2 } as AllocationDetail),
  )
  await startPages({ home: blank, detail: ExtractDetail })
  await openPage('detail', { id: '7' })
  // Waiting for the mark on Birkin first makes sure that the goods have loaded before Kelly is
  // checked for having none.
  await expect.element(page.getByRole('heading', { name: /Birkin/ })).toHaveTextContent('已下架')
  await expect.element(page.getByRole('heading', { name: /Kelly/ })).not.toHaveTextContent('已下架')
})

test('a late answer opens nothing over what the user does meanwhile', async () => {
  let answer = () => {}
  // A promise runs its executor at once, so `answer` already holds the resolver when `late`
  // returns. The test can then let the server answer at a moment of its choice.
  const late = <Data>(data: Data) => new Promise<never>((resolve) => (answer = () => resolve(ok(data) as never)))
  vi.spyOn(allocationService, 'extractAllocation').mockReturnValue(late({ result: 1, id: '7' }))
  const shell = await enter('12345678')
  await tapText('确认')
  // Going back makes sense only once the request is under way; otherwise there would be no late
  // answer to ignore.
  await vi.waitFor(() => expect(allocationService.extractAllocation).toHaveBeenCalled())
  await goBack()
  answer()
  // Nothing signals that a page has not opened, so the test gives it 300 ms to appear before
  // looking.
  await new Promise((done) => setTimeout(done, 300))
  expect(shell.top()!.route.path).toBe('home')
})

test('unsold goods can be returned once a page that had no reception has loaded again', async () => {
  // Both spies are kept, because they fail for the first load and get their answers just before
  // the tap on 重新加载.
  const goods = vi.spyOn(allocationService, 'getReceiveInfo').mockRejectedValue(new Error('no reception'))
  const setting = vi.spyOn(allocationService, 'getSetStorageInfo').mockRejectedValue(new Error('no reception'))
  await startPages({ home: blank, detail: Detail })
  await openPage('detail', { id: '7' })
  // One piece, none sold and none returned, leaves one that can go back, in line with `unsold: 1`
  // below.
  const line = { id: '1', name: 'Kelly', count: 1, soldCount: 0, returnCount: 0 }
  await expect.element(page.getByText('重新加载')).toBeVisible()
  goods.mockResolvedValue(ok({ list: [line], total: 1, unsold: 1 } as ReceivedGoods))
  setting.mockResolvedValue(ok({ provider: { id: '8', name: '南城' } } as StoredSetting))
  await tapText('重新加载')
  await expect.element(page.getByText('退回未售商品')).toBeVisible()
})

/**
 * A picker page that answers as soon as it is mounted. `next` is called anew at each opening, so
 * one stub can give a different choice each time.
 */
const picks = (next: () => unknown) => ({
  setup() {
    const { answer } = useAnswerPage()
    onMounted(() => void answer(next()))
    return () => null
  },
})
const row = (label: string) => page.getByRole('group', { name: label, exact: true })
async function pick(label: string, name: string) {
  // The field shows 请选择 at first and 南城 after a first choice. Accepting both lets a test change
  // the supplier with the same function.
  await row(label)
    .getByText(/^(请选择|南城)$/)
    .click()
  await expect.element(row(label).getByText(name)).toBeVisible()
}
/** The state of the batch, an `ExtractState`. Without one its sender has taken it back. */
function isNow(...states: number[]) {
  // May be called again within a test: spying on a method that is already spied on gives the same
  // spy, so the new state replaces the old one.
  const list = states.map((extractStatus) => ({ id: '7', extractStatus }) as PeerAllocation)
  vi.spyOn(allocationService, 'getAllocationList').mockResolvedValue(ok({ list, total: states.length }))
  // Status 3 is still on the shelf, so no question about missing goods comes up unless a test
  // replaces this answer.
  const goods = [{ productCode: '1', name: 'Kelly', storageStatus: 3 }]
  vi.spyOn(allocationService, 'getAllocationDetail').mockResolvedValue(
    ok({ list: goods, total: 1 } as AllocationDetail),
  )
}
/** The form of a batch, filled in but for how it is saved. An account is entered before all else. */
async function fillSetting(account?: string) {
  // Handed out in this order: the form is filled with 南城, and a test that picks once more gets 壹藏.
  const suppliers = [
    { id: '8', name: '南城' },
    { id: '9', name: '壹藏' },
  ]
  const shell = await startPages({
    home: blank,
    detail: blank,
    setting: Setting,
    'pages/modal/confirm': Confirm,
    'pages/picker-pages/customer': picks(() => suppliers.shift()),
    'pages/picker-pages/warehouse': picks(() => ({ id: '3', name: '总仓' })),
    'pages/global-pages/textarea-page': picks(() => account),
  })
  // A blank page lies between home and the form, so arriving at home later shows that both have
  // been left.
  await openPage('detail')
  await openPage('setting', { id: '7' })
  if (account) {
    await row('客户收款账户').getByText('请填写收款账户').click()
    await expect.element(row('客户收款账户').getByText(account)).toBeVisible()
  }
  await pick('商品来源方', '南城')
  await pick('存放仓库', '总仓')
  await tapText('同行寄卖')
  return shell
}

test('the money goes to who brings the goods, also where accounts come late', async () => {
  // The right to the cost price, which the other tests of the form give, is missing here. The
  // expected results are the question answered with 仍要入库 and price type 3 in what is saved.
  useUserStore().permission.powerList = ['products_manage_peerprice', 'products_manage_liveprice']
  // Keeps the resolver of each account request under the supplier's id, so that the answers can
  // come in any order.
  const answers: Record<string, (answer: unknown) => void> = {}
  vi.spyOn(customerService, 'getCustomerAccount').mockImplementation(
    ({ ids }) => new Promise((resolve) => (answers[ids[0]!] = resolve as never)),
  )
  const store = vi.spyOn(allocationService, 'setStorageSetting').mockResolvedValue(ok(null))
  isNow(ExtractState.waiting)
  await fillSetting()
  await pick('商品来源方', '壹藏')
  await tapText('立即上架')
  await expect.element(page.getByText(/调拨价将成为「同行价」，商品没有成本价/)).toBeVisible()
  await tapText('仍要入库')
  // Saving was tapped before any account was known, so it has to wait for that of supplier 9. The
  // account of supplier 8, who is no longer chosen, arrives last and must not replace it.
  answers[9]!(ok([{ account: '账户9' }]))
  answers[8]!(ok([{ account: '账户8' }]))
  await vi.waitFor(() =>
    expect(store).toHaveBeenCalledExactlyOnceWith({
      id: '7',
      provider: '9',
      payAccount: '账户9',
      warehouse: '3',
      tag: [],
      priceType: 3,
      source: '4',
      remark: '',
      storageStatus: 1,
    }),
  )
})

test('an account that was entered before the supplier was chosen stays', async () => {
  useUserStore().permission.powerList = ['products_manage_costprice']
  // This supplier has an account of his own, which must not overwrite the one typed in before.
  vi.spyOn(customerService, 'getCustomerAccount').mockResolvedValue(ok([{ account: '账户8' }]))
  const store = vi.spyOn(allocationService, 'setStorageSetting').mockResolvedValue(ok(null))
  isNow(ExtractState.waiting)
  await fillSetting('支付宝 139')
  await tapText('暂不上架')
  await vi.waitFor(() =>
    expect(store).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ payAccount: '支付宝 139' })),
  )
})

test('goods whose stock-in got no answer come in once', async () => {
  useUserStore().permission.powerList = ['products_manage_costprice']
  vi.spyOn(customerService, 'getCustomerAccount').mockResolvedValue(ok([]))
  const store = vi.spyOn(allocationService, 'setStorageSetting').mockRejectedValue(new Error('no reception'))
  isNow(ExtractState.waiting)
  const shell = await fillSetting()
  await tapText('暂不上架')
  await vi.waitFor(() => expect(store).toHaveBeenCalledOnce())
  // The batch now counts as stocked, as if the request had arrived and only its answer was lost.
  // The second tap has to learn this from the list and lead home without sending again, so the spy
  // still counts one call at the end.
  isNow(ExtractState.stocked)
  await tapText('暂不上架')
  await tapText('知道了')
  await vi.waitUntil(() => shell.top()!.route.path === 'home', 5000)
  expect(store).toHaveBeenCalledOnce()
})

test('who takes in a batch from which an item is gone can ask the peer first, and keeps what he has entered', async () => {
  useUserStore().permission.powerList = ['products_manage_costprice']
  vi.spyOn(customerService, 'getCustomerAccount').mockResolvedValue(ok([]))
  const store = vi.spyOn(allocationService, 'setStorageSetting').mockResolvedValue(ok(null))
  isNow(ExtractState.waiting)
  // Has to follow `isNow`, which would otherwise put its single item on the shelf in place of
  // these two.
  const goods = ['Kelly', 'Birkin'].map((name, at) => ({ productCode: name, name, storageStatus: 3 + at }))
  vi.spyOn(allocationService, 'getAllocationDetail').mockResolvedValue(
    ok({ list: goods, total: 2 } as AllocationDetail),
  )
  const shell = await fillSetting()
  await tapText('暂不上架')
  await expect.element(page.getByText(/「Birkin」，可能已售出。请先与对方确认/)).toBeVisible()
  await tapText('取消')
  await expect.element(row('存放仓库').getByText('总仓')).toBeVisible()
  // Cancelling sends nothing and leaves the form open. The second attempt below picks nothing
  // again, so it also depends on the values having stayed.
  expect([shell.top()!.route.path, store.mock.calls]).toEqual(['setting', []])
  await tapText('暂不上架')
  await tapText('继续入库')
  await vi.waitFor(() => expect(store).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ warehouse: '3' })))
  expect(Object.keys(store.mock.lastCall![0])).not.toContain('sold') // no server knows such a key
})

test('goods that their sender has taken back meanwhile are not called taken in', async () => {
  useUserStore().permission.powerList = ['products_manage_costprice']
  vi.spyOn(customerService, 'getCustomerAccount').mockResolvedValue(ok([]))
  const store = vi
    .spyOn(allocationService, 'setStorageSetting')
    .mockResolvedValue({ code: 500, msg: '调拨单不存在或已删除', data: null })
  // The batch is missing from the list and the server refuses it with code 500. Unlike after a
  // lost answer, nothing shows that the goods came in, so the form must stay open and not lead
  // home.
  isNow()
  const shell = await fillSetting()
  await tapText('暂不上架')
  await vi.waitFor(() => expect(store).toHaveBeenCalledOnce())
  expect(shell.top()!.route.path).toBe('setting')
})
