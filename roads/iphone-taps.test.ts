/*
 * Checks that copying a code and opening a document work where the browser allows them only
 * shortly after a tap. `openIPhone` replaces the clipboard and `window.open` with versions that
 * write to `log` when they are allowed and refuse otherwise. The tests then use answers that come
 * within that second or after it, and read `log` to see what really happened.
 */
import { expect, test } from 'vitest'
import { AllocationType } from '@/models/allocation'
import { sendState } from '../sandbox/store/allocations'
import { seededWorld } from '../sandbox/seed/world'
import { press, reads, tapAt } from './hands'
import { openSignedIn } from './phone'

const world = seededWorld()

/** A phone that copies and opens windows only within a second after a tap, as iPhones do. `log` has what it did. */
async function openIPhone(path: string) {
  const phone = await openSignedIn()
  await phone.addInitScript(() => {
    // Before the first tap the distance is infinite, so nothing is allowed yet.
    let lastTap = -Infinity
    // Listens in the capture phase, so the time is set before a handler on the tapped button runs.
    addEventListener('click', () => (lastTap = performance.now()), true)
    const log: string[] = []
    function does(what: string) {
      const isAllowed = performance.now() - lastTap < 1000
      if (isAllowed) log.push(what)
      return isAllowed
    }
    // A refused window gives null, as a browser's popup blocker does, and the app can notice it.
    Object.assign(window, { log, open: (address: string) => (does(address) ? {} : null) })
    navigator.clipboard.writeText = async (text) => {
      if (!does(text)) throw new DOMException('', 'NotAllowedError')
    }
    // Closes the older way to copy, which would get round the clipboard above and its log.
    document.execCommand = () => false
  })
  const tools = await phone.context().newCDPSession(phone)
  await tools.send('Emulation.setUserAgentOverride', {
    userAgent: 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_3 like Mac OS X)',
  })
  // The added query makes this a new load. A mere change of the hash would run neither the init
  // script nor a fresh look at the user agent.
  await phone.goto(`?iphone#/${path}`)
  return { phone, log: () => phone.evaluate(() => (window as unknown as { log: string[] }).log) }
}

test('a code that came late is first told and then copied by a tap of its own', async () => {
  const { id } = world.allocations.find((batch) => sendState(batch) === AllocationType.overtime)!
  const page = 'pages/peer-allocation/send/detail'
  const { phone, log } = await openIPhone(`${page}?id=${id}&status=${AllocationType.overtime}`)
  // At 1200 ms the code arrives after the 1000 ms that a tap is good for, so it cannot be copied
  // with the first tap.
  await phone.request.post('/sandbox/next', { data: { path: 'SaveFetchCode', delay: 1200 } })
  await reads(phone, '取件码已更新', () => press(phone, '生成新的取件码', page))
  expect(await phone.getByText('复制失败').count()).toBe(0)
  await reads(phone, '已复制取件码', () => phone.getByRole('button', { name: '复制', exact: true }).tap())
  expect(await log()).toEqual([expect.stringMatching(/^\d{8}$/)])
})

test.each([0, 1200])('an order whose document takes %i ms opens for printing', async (delay) => {
  const page = 'pages/sell/detail/detail'
  const { id } = world.merchants[0]!.orders[0]!
  const { phone, log } = await openIPhone(`${page}?id=${id}`)
  await press(phone, '打印', page)
  await phone.request.post('/sandbox/next', { data: { path: 'CreateOrderPDF', delay } })
  await tapAt(phone, 'modal/simple-picker', '标准销售单')
  // With no delay the document opens from the first tap. After 1200 ms a dialog has to ask for a
  // second one.
  if (delay) await phone.getByRole('alertdialog').getByRole('button', { name: '打开' }).tap()
  await expect.poll(log).toEqual([expect.stringContaining('.pdf')])
  expect(await phone.getByRole('alertdialog').count()).toBe(0)
})
