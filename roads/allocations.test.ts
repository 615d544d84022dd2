import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { AllocationType } from '@/models/allocation'
import { sendState } from '../sandbox/store/allocations'
import type { Merchant } from '../sandbox/store/merchant'
import { seededWorld } from '../sandbox/seed/world'
import { atTop, back, chooseBuyer, chooseChannel, press, row, showsAt, tapAt, reads } from './hands'
import { askAs, openSignedIn, pageOnTop } from './phone'

const {
  allocations,
  merchants: [merchant, other],
} = seededWorld()
const list = 'pages/peer-allocation/list/list'
const received = 'pages/peer-allocation/receive/detail'
const drawer = 'pages/peer-allocation/receive/receive-drawer'
const sent = 'pages/peer-allocation/send/detail'

const [setting, goods] = ['pages/peer-allocation/send/setting', 'pages/peer-allocation/send/select-good']

/** Puts three items into a batch, which isn't sent yet. */
async function fillBatch(phone: Page) {
  await tapAt(phone, list, '新增', '发出')
  for (const [label, choice] of [
    ['调拨价使用', '同行价'],
    ['图片类型', '仅商品主图'],
  ] as const) {
    await row(phone, label, setting).locator('.picker-layout').tap()
    await tapAt(phone, setting, choice)
  }
  await pageOnTop(phone, setting).getByRole('textbox').fill('月底结款 & 100%')
  await tapAt(phone, setting, '下一步：选择商品')
  for (const at of [0, 1, 3]) await pageOnTop(phone, goods).locator('.good-row').nth(at).getByRole('checkbox').tap()
}
/** Sends such a batch and answers its code, with which a peer can fetch it. */
async function send(phone: Page) {
  await fillBatch(phone)
  await tapAt(phone, goods, '确认调拨')
  await showsAt(phone, list, /待提取3商品数.*月底结款&100%/)
  return pageOnTop(phone, list).locator('h2').first().innerText()
}
async function enter(phone: Page, code: string) {
  await pageOnTop(phone, drawer).getByRole('textbox').fill(code)
  await tapAt(phone, drawer, '确认')
}

test('a peer fetches three bags by their code, takes them in and sells one; both sides see it', async () => {
  const phone = await openSignedIn('boss', list)
  await phone.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  const code = await send(phone)
  expect(await phone.evaluate(() => navigator.clipboard.readText())).toBe(code)
  const peer = await openSignedIn('peer', list, { sharing: phone })

  await tapAt(peer, list, '新增', '提取')
  await enter(peer, code)
  await tapAt(peer, 'pages/peer-allocation/receive/extract-detail', '商品入库')
  const setting = 'pages/peer-allocation/receive/setting'
  await row(peer, '商品来源方', setting).locator('.picker-layout').tap()
  await pageOnTop(peer, 'pages/picker-pages/customer').getByText(merchant!.name).tap()
  await row(peer, '存放仓库', setting).locator('.picker-layout').tap()
  await tapAt(peer, 'pages/picker-pages/warehouse', other!.warehouses[0]!.name)
  await tapAt(peer, setting, '同行寄卖', '立即上架')
  await showsAt(peer, list, /已入库3商品数/)
  await pageOnTop(peer, list).locator('[role=link]').first().tap()
  await showsAt(peer, received, /全部\(3\)已售出\(0\)未售出\(3\).*退回未售商品/)
  await tapAt(peer, received, '查看调拨设置')
  await showsAt(
    peer,
    received,
    new RegExp(`商品来源方${merchant!.name}存放仓库${other!.warehouses[0]!.name}.*同行寄卖`),
  )
  await press(peer, '关闭', received)

  const [item, sale] = ['pages/good/detail/detail', 'pages/sell/edit/edit']
  await pageOnTop(peer, received).locator('[role=link]').first().tap()
  await tapAt(peer, item, '去开单', '销售开单')
  await chooseBuyer(peer, other!.customers[0]!.name)
  await chooseChannel(peer)
  await pageOnTop(peer, sale).getByPlaceholder('成交价').fill('5000') // only the item's cost is known so far
  await tapAt(peer, sale, '确认开单')
  await pageOnTop(peer, 'pages/sell/edit/success').waitFor()
  await back(peer, 'pages/sell/edit/success')
  await back(peer, item)
  await showsAt(peer, received, /全部\(3\)已售出\(1\)未售出\(2\).*退回未售商品/)

  await tapAt(phone, list, '我提取的', '我发出的')
  await showsAt(phone, list, new RegExp(`${code}复制已提取3商品数.*已提取${other!.name}`))
})

test('who leaves a batch while it is saved can read that its code is copied', async () => {
  const phone = await openSignedIn('boss', list)
  await phone.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await fillBatch(phone)
  let answer = () => {}
  await phone.route('**/AddAllocation', async (route) => {
    await new Promise<void>((done) => (answer = done))
    await route.continue()
  })
  await Promise.all([phone.waitForRequest('**/AddAllocation'), tapAt(phone, goods, '确认调拨')])
  await phone.goBack()
  await pageOnTop(phone, goods).getByRole('alertdialog').getByText('确认', { exact: true }).tap()
  await atTop(phone, setting)
  await reads(phone, '已复制取件码到剪切板', async () => answer())
})

test('a batch that was just fetched is not deleted; own, used and expired codes fetch nothing and stay to be corrected', async () => {
  const phone = await openSignedIn('boss', list)
  const peer = await openSignedIn('peer', list, { sharing: phone })
  const codeOf = (from: Merchant, state: number) =>
    allocations.find((batch) => batch.sender === from && sendState(batch) === state)!.code
  const waiting = codeOf(merchant!, AllocationType.allocating)
  await pageOnTop(phone, list).getByText(waiting).tap()
  await showsAt(phone, sent, /全部\(1\).*复制取件码/)
  expect(await (await askAs(peer, 'jeweller'))('PeerAllocation/ExtractAllocation', { code: waiting })).toMatchObject({
    result: 1,
  })
  await pageOnTop(phone, sent).getByRole('button', { name: '删除' }).tap()
  await reads(phone, '该调拨已被提取，不可删除', () => tapAt(phone, 'pages/modal/confirm', '确认'))
  await showsAt(phone, sent, /全部\(1\)((?!复制取件码).)*$/)

  await tapAt(peer, list, '新增', '提取')
  for (const [code, message] of [
    [codeOf(other!, AllocationType.allocating), '不可提取自己发出的调拨'],
    [waiting, '取件码已提取'],
    [codeOf(merchant!, AllocationType.overtime), '取件码已过期'],
  ] as const) {
    await reads(peer, message, () => enter(peer, code))
    expect(await pageOnTop(peer, drawer).getByRole('textbox').inputValue()).toBe(code)
  }
})

test('a code that was made anew is not made again after a restart: the peer may already have it', async () => {
  const phone = await openSignedIn('boss', list)
  await tapAt(phone, list, '已过期')
  await tapAt(phone, sent, '生成新的取件码')
  // The message "已复制取件码" has the button's words, too.
  await showsAt(phone, sent, /全部\(1\).*查看调拨设置复制取件码/)
  await phone.reload()
  await showsAt(phone, sent, /全部\(1\).*查看调拨设置复制取件码/)
})
