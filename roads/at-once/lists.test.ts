/*
 * Runs two tables of cases in which someone else changes an entry of a loaded list. Each case
 * waits for the entry, sends the change with askAs, opens the entry, reads the news on its page
 * and goes back, where the list must agree. The first table finds entries by link and text, the
 * second finds dated cards by the code of an item.
 */
import { expect, test } from 'vitest'
import { AllocationType } from '@/models/allocation'
import { seededWorld } from '../../sandbox/seed/world'
import { sendState } from '../../sandbox/store/allocations'
import { isWaiting } from '../../sandbox/store/deposits'
import { activeLines, isPaid } from '../../sandbox/store/settlements'
import { showsAt } from '../hands'
import { askAs, openSignedIn, pageOnTop } from '../phone'

const { allocations, merchants } = seededWorld()
const merchant = merchants[0]!

/**
 * Comparing the sender by identity works because allocations and merchants come from the same call
 * of seededWorld().
 */
const offered = allocations.find(
  (batch) => batch.sender === merchant && sendState(batch) === AllocationType.allocating,
)!
/**
 * At least one active line is needed, since the cancellation lists the goods of these lines in
 * detailsId.
 */
const unsettled = merchant.settlements.find((one) => !isPaid(one) && activeLines(one).length > 0)!
const [account] = merchant.accounts
// A row names a tab if its entry isn't on the one shown at first, and a user if the change comes
// from someone other than a colleague, such as the peer who fetches a batch.
test.each([
  {
    what: 'a batch that a peer has fetched',
    list: 'peer-allocation/list/list',
    row: offered.code,
    user: 'jeweller',
    operation: 'PeerAllocation/ExtractAllocation',
    data: { code: offered.code },
    said: /^(?!.*复制取件码).*全部\(\d/s,
    shown: '已提取',
  },
  {
    what: 'an account that a colleague has frozen',
    list: 'settlement-account/list/list',
    row: account!.name,
    operation: 'SettlementAccount/DelSettlementAccountById',
    data: { id: account!.id, status: 1 },
    said: /解冻/,
    shown: '冻结',
  },
  {
    what: 'a settlement that a colleague has cancelled',
    list: 'settle/list',
    tab: '已结款',
    row: '取消结款',
    operation: 'ConsignmentSettlement/CancelSettlementOrder',
    data: { id: unsettled.id, cancelMemo: '', detailsId: activeLines(unsettled).map(({ line }) => line.good.id) },
    said: /实结0件/,
    shown: '共0件',
  },
])('the list shows $what once its page has said so', async ({ list, tab, row, user, operation, data, said, shown }) => {
  const phone = await openSignedIn('boss', `pages/${list}`)
  if (tab) await pageOnTop(phone, list).getByRole('tab', { name: tab }).tap()
  const place = pageOnTop(phone, list).locator('[role=link]', { hasText: row })
  await place.first().waitFor()
  const ask = await askAs(phone, user)
  await ask(operation, data)
  await place.first().tap()
  // Until the list is hidden, the page on top could still be the list itself, and its text could
  // match by chance.
  await pageOnTop(phone, list).waitFor({ state: 'hidden' })
  // The batch's pattern also demands that 复制取件码 is absent, which an empty page would fulfil too;
  // so it asks for 全部( and a digit as well. Its s flag lets the dots run across line breaks.
  await expect.poll(() => pageOnTop(phone).innerText()).toMatch(said)
  await phone.goBack()
  await pageOnTop(phone, list).locator('[role=link]', { hasText: shown }).first().waitFor()
})

const shipment = { mode: 1, expressNo: '', tailNumber: '' }
/**
 * The last fitting order and the last fitting reservation are taken, each with an item whose code
 * identifies its card.
 */
const unshipped = merchant.orders.findLast(({ state, parcel }) => state === 1 && !parcel.done)!
const booked = merchant.deposits.findLast(({ kind, lines }) => kind === 'booked' && lines.every(isWaiting))!
// An empty row means that the entry must disappear from the list; otherwise it is the text that
// the card must show afterwards.
test.each([
  {
    list: 'sell/list/list',
    good: unshipped.lines[0]!.good,
    page: 'sell/detail/detail',
    operation: 'Order/SaveOrderShipmentInfo',
    data: { id: unshipped.id, shipment },
    shown: '发货方式自提',
    row: '已发货',
  },
  {
    list: 'reserve/list',
    good: booked.lines[0]!.good,
    page: 'reserve-particulars/reserve-particulars',
    operation: 'BookedOrder/CancelBookedOrder',
    data: { id: booked.id, customerAccount: 'a', receivable: '2000' },
    shown: '已取消',
    row: '',
  },
])(
  '$list shows what a colleague has done with an order once its page has said so',
  async ({ operation, data, ...at }) => {
    // The list has to be loaded and its card visible before the colleague's request, or it would
    // show the new state from the start.
    const phone = await openSignedIn('boss', `pages/${at.list}`)
    const card = pageOnTop(phone, at.list).locator('.dated-card', { hasText: at.good.showCode })
    await card.waitFor()
    const ask = await askAs(phone)
    await ask(operation, data)
    await card.tap()
    await showsAt(phone, at.page, at.shown)
    await phone.goBack()
    // An empty string counts as false, so the cancelled reservation takes the second branch.
    if (at.row) await card.getByText(at.row).waitFor()
    else await card.waitFor({ state: 'detached' })
  },
)
