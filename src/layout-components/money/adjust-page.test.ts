/*
 * Opens the page for adjusting a balance in a small shell of fake pages, fills in 5 everywhere and
 * saves. The balance is a promise that each test settles in its own way: late, never with success,
 * or with a number other than the one in the address of the page. Whether the confirmation page
 * opens, and with which message, shows what the user is asked.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { h } from 'vue'
import { startPages, tap } from '@/components/testing'
import { GlobalEvents } from '@/configs/events'
import { creates } from '@/services/creates'
import { customerOperateService } from '@/services/customer-operate'
import { bus, usePage } from '@/shell'
import AdjustPage, { type Adjustment } from './adjust-page.vue'

const empty = { render: () => null }
const book = creates('customerPage', vi.fn(), { what: '余额调整', look() {} })
/**
 * `balance` is handed in as a function, so a test decides when the page gets its answer and what
 * it is.
 */
const form = (balance: () => Promise<number>, points = false) => ({
  render: () =>
    h(AdjustPage, {
      title: '',
      points,
      balance,
      toForm: (form: Adjustment) => ({ ...form, customerId: '1' }),
      book,
    }),
})
function fillAndSave() {
  // Limited to the edit page, since other pages may be in the document too. The amount is
  // therefore 5 in each test.
  for (const field of document.querySelectorAll<HTMLInputElement>('[data-path=edit] :is(input, textarea)')) {
    field.value = '5'
    field.dispatchEvent(new Event('input'))
  }
  ;[...document.querySelectorAll('button')].find(({ textContent }) => textContent.trim() === '确认调整')!.click()
}

test('who leaves before the balance has come is asked nothing any more', async () => {
  const answers: ((balance: number) => void)[] = []
  const page = form(() => new Promise<number>((answer) => answers.push(answer)))
  const shell = await startPages({ list: empty, edit: page, 'pages/modal/confirm': empty })
  // The first round stays, and the confirmation opens: this proves that the wait below is long
  // enough for it. The second goes back before the answer, and the list must remain on top.
  for (const end of ['pages/modal/confirm', 'list']) {
    await shell.open('edit')
    fillAndSave()
    // Saving has asked for the balance by now; `pop` also empties the array for the next round.
    const answer = await vi.waitUntil(() => answers.pop())
    if (end === 'list') await shell.back()
    answer(100)
    await new Promise((done) => setTimeout(done, 100))
    expect(shell.top()!.route.path).toBe(end)
    await shell.relaunch('list')
  }
})

test("who leaves before the balance has come isn't told that it hasn't", async () => {
  const told = vi.fn()
  // A loading toast isn't a message about the failure, so it doesn't count.
  onTestFinished(bus.on(GlobalEvents.SHOW_TOAST, ({ type, message }) => type === 'loading' || told(message)))
  let lose: (error: Error) => void
  const asked = vi.spyOn(window, 'fetch').mockReturnValue(new Promise((_, reject) => (lose = reject)))
  onTestFinished(() => asked.mockRestore())
  const shell = await startPages({
    list: empty,
    edit: form(async () => Number((await customerOperateService.getGradeValidDays()).data)),
  })
  await shell.open('edit')
  fillAndSave()
  await vi.waitFor(() => expect(asked).toHaveBeenCalled())
  await shell.back()
  // Fails only after the page was left; the pause then gives a late toast time to appear.
  lose!(new TypeError('Failed to fetch'))
  await new Promise((done) => setTimeout(done, 100))
  expect(told).not.toHaveBeenCalled()
})

test('a balance that does not load says so', async () => {
  const shell = await startPages({ list: empty, edit: form(() => Promise.reject(new Error('no connection'))) })
  await shell.open('edit')
  fillAndSave()
  await expect.poll(() => document.body.textContent).toContain('余额加载失败，请重试')
})

test('who takes away more than there is reads so at the amount, and is asked nothing', async () => {
  const asked = vi.fn(() => null)
  const shell = await startPages({ list: empty, edit: form(async () => 4), 'pages/modal/confirm': { render: asked } })
  // The page was opened with 100, but 4 is loaded on saving: taking away 5 is measured against the
  // 4.
  await shell.open('edit?balance=100')
  await tap('减少')
  fillAndSave()
  const row = () => document.querySelector('[aria-label=调整金额]')!.textContent
  await expect.poll(row).toContain('余额不足，现为¥4')
  expect([shell.top()!.route.path, asked.mock.calls]).toEqual(['edit', []])
})

test('whether points may go below 0 is left to the server', async () => {
  const asked: string[] = []
  const confirm = { setup: () => (asked.push(usePage<{ message: string }>().query.message), () => null) }
  const shell = await startPages({ list: empty, edit: form(async () => 4, true), 'pages/modal/confirm': confirm })
  await shell.open('edit?balance=4')
  await tap('减少')
  fillAndSave()
  // 4 - 5 = -1 is put to the user like any other result, and without the "¥" that a balance has.
  await vi.waitFor(() => expect(asked).toEqual(['调整后积分将更新为\n-1']))
  await shell.relaunch('list')
})

test('who adjusts a balance that a colleague has just changed hears of that before he confirms', async () => {
  const asked: string[] = []
  const confirm = { setup: () => (asked.push(usePage<{ message: string }>().query.message), () => null) }
  const shell = await startPages({ list: empty, edit: form(async () => 80), 'pages/modal/confirm': confirm })
  // The loaded balance is 80 both times, so both end at 80 + 5 = 85. Only the page opened with 100
  // has a difference to tell, as a line before the result.
  for (const balance of [80, 100]) {
    await shell.open(`edit?balance=${balance}`)
    fillAndSave()
    await vi.waitFor(() => expect(shell.top()!.route.path).toBe('pages/modal/confirm'))
    // Takes the edit page away as well, so the next round begins with a new one.
    await shell.relaunch('list')
  }
  expect(asked).toEqual(['调整后余额将更新为\n¥85', '余额刚有变动，现为¥80\n调整后余额将更新为\n¥85'])
})
