import { expect, it, vi } from 'vitest'
import { effectScope, reactive } from 'vue'
import { useForm } from '@/hooks/edited'
import { type CollectionLine, type ReceivablesInfo, newLine, toCollection } from '@/models/collection'
import { ok } from '@/services/testing'
import { confirm } from '@/utils/dialogs'
import { add } from '@/utils/money'
import { dice } from './seed/random'

// Two colleagues collect money for the same order, on a line that loses requests and answers: each payment is booked once.

vi.hoisted(() => vi.stubGlobal('window', {}))
const usePage = vi.hoisted(() => vi.fn())
vi.mock('@/shell', () => ({ usePage, topPage: () => ({}), hasLeft: () => false, bus: { on: vi.fn(), emit: vi.fn() } }))
vi.mock('@/store/user', () => ({ useUserStore: vi.fn() }))
vi.mock('@/utils/toast', () => ({ showToast: vi.fn(), hideToast: vi.fn() }))
vi.mock('@/utils/dialogs', () => ({ confirm: vi.fn(), showTipConfirm: vi.fn() }))
vi.mock('@/services/changes', () => ({ dispatchRefreshEvent: vi.fn(), refreshPages: vi.fn() }))

type Dice = ReturnType<typeof dice>
/** An order's collection on the server. A line that is sent without its number is a new payment. */
function openOrder({ whole }: Dice) {
  let lines: CollectionLine[] = []
  let last = 0
  return {
    collected: () => add(...lines.map(({ amount }) => amount)),
    load: async () => ok({ receivablesInfo: { receivable: 1000, accounts: structuredClone(lines) } }),
    /** `arrived` is called if the request has come through. Later the line is better. */
    async save(accounts: CollectionLine[], arrived: () => void, isGood: boolean) {
      const fate = isGood ? 9 : whole(0, 9)
      if (fate < 2) throw new Error('the request got lost')
      lines = accounts.map((line) => ({ ...line, colSetAccId: line.colSetAccId || ++last, settlementStatus: 2 }))
      arrived()
      if (fate < 4) throw new Error('the answer got lost')
      return ok(null)
    },
  }
}

/** Somebody who enters one payment, and tries until it is saved. */
async function collector(phone: string, order: ReturnType<typeof openOrder>, { pick }: Dice) {
  const payment = { ...newLine(), accountId: pick(['cash', 'bank']), amount: pick(['100', '200']) }
  const job = { payment, isDone: false, tries: 0, open, save }
  let isBooked = false
  let form: { save: () => Promise<void>; reload: () => Promise<void> }
  async function open() {
    if (isBooked) return void (job.isDone = true) // he sees it
    usePage.mockReturnValue({ query: { id: phone }, hooks: {} })
    const values = reactive({ collection: toCollection() as ReceivablesInfo })
    form = effectScope().run(() =>
      useForm(values, {
        load: order.load,
        read: ({ receivablesInfo }) => ({ collection: toCollection(receivablesInfo) }),
        edit: (merged) =>
          order.save(
            merged(structuredClone(values.collection.accounts.map((line) => ({ ...line })))),
            () => (isBooked = true),
            job.tries > 8,
          ),
        stays: true,
        done: () => (job.isDone = true),
      }),
    )!
    await form.reload()
    values.collection.accounts.push({ ...payment })
  }
  async function save() {
    job.tries++
    // Asked whether it is the payment that was saved just now, he knows whether he has sent it before.
    vi.mocked(confirm).mockImplementation(async () => (isBooked ? 'confirm' : 'cancel'))
    await form.save()
  }
  await open()
  return job
}

it('books each payment once', async () => {
  vi.stubGlobal('document', {})
  vi.spyOn(console, 'error').mockReturnValue()
  vi.spyOn(console, 'warn').mockReturnValue() // there is no component
  for (let seed = 1; seed <= 500; seed++) {
    const chance = dice(`collected ${seed}`)
    const order = openOrder(chance)
    const jobs = [await collector('1', order, chance), await collector('2', order, chance)]
    while (jobs.some(({ isDone }) => !isDone)) {
      const job = chance.pick(jobs.filter(({ isDone }) => !isDone))
      await (chance.whole(0, 5) ? job.save() : job.open())
      if (job.isDone && jobs.length < 5) jobs.push(await collector(`${jobs.length + 1}`, order, chance))
    }
    expect(order.collected(), `day ${seed}`).toBe(add(...jobs.map(({ payment }) => payment.amount)))
  }
  expect(confirm).toHaveBeenCalled()
})
