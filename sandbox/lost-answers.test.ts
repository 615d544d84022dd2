import { phone } from './lost-answers/phone'
import { expect, it } from 'vitest'
import { createCase } from '@/pages/after-sale/create-case'
import { createAppraisal } from '@/pages/authenticate/edit/create-appraisal'
import { createMaintenance } from '@/pages/curing/create-maintenance'
import { createEntry } from '@/pages/daily-ie/edit/create-entry'
import { createSourcing } from '@/pages/find-goods/edit/create-sourcing'
import { createReturn } from '@/pages/purchase-return/create-return'
import { createReservation } from '@/pages/reserve/edit/create-reservation'
import { createOrder } from '@/pages/sell/edit/create-order'
import { createSettlement } from '@/pages/settle/create-settlement'
import { ok } from '@/services/testing'
import { session, setSession } from '@/utils/request/session'
import { Desk, openWorld } from './chains/shop'
import { areas, steps } from './chains/steps'
import { dice } from './seed/random'
import { Refusal, refuse } from './store/context'

// A document whose answer got lost is made once, whatever colleagues do before the user saves it again.

const noAnswer = new Error('no answer')

/** How the client makes what these steps make. */
const makers: Record<string, (form: never) => Promise<{ code: number }>> = {
  'Order/AddOrderInfoNew': createOrder,
  'BookedOrder/AddBookedOrder': createReservation,
  'DepositMatch/AddDepositMatch': createSourcing,
  'AfterSales/AddAfterSalesInfo': createCase,
  'ConsignmentSettlement/AddSettlementOrder': createSettlement,
  'PurchaseReturn/AddPurchaseReturn': createReturn,
  'Appraisal/AddInteriorAppraisal': createAppraisal,
  'Appraisal/AddExternalAppraisal': createAppraisal,
  'Maintain/AddInnerMaintain': createMaintenance,
  'DailyExpense/AddExpenseInfo': createEntry,
}
const making = [
  'sell goods',
  'sell reserved or sourced goods',
  'reserve goods',
  'source an item',
  'take goods back',
  'exchange goods',
  'refund a part',
  'settle with a consignor',
  'return goods to their provider',
  'begin an appraisal',
  'begin maintenance',
  'note an income or an expense',
]
/** Sales are chosen more often, because most other documents need one. */
const business = [...Object.keys(steps), ...Array.from({ length: 4 }, () => Object.keys(areas.sales!)).flat()]
/** After these the lost document may be gone, belong to another customer or have other goods. */
const isEnd = (step: string) => /^(cancel|delete|change|exchange)/.test(step)

/** Answers how often a document was made that the user has saved twice; nothing if the shop can't make it. */
async function savedTwice(seed: number) {
  const { pick, whole } = dice(`lost ${seed}`)
  const world = openWorld()
  const newDesk = () =>
    new Desk(
      world,
      0,
      Array.from({ length: 12 }, () => whole(0, 719)),
    )
  function attempt(step: string, desk = newDesk()) {
    try {
      steps[step]!(desk)
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
    }
  }
  for (let left = whole(4, 24); left > 0; left--) attempt(pick(business))

  const [user, server] = [newDesk(), newDesk()]
  let [operation, form] = ['', {}]
  user.ask = (path, sent = {}) => {
    if (!(path in makers)) return server.ask(path, sent)
    ;[operation, form] = [path, { ...sent, remark: `${seed}` }]
    return refuse('The client sends it')
  }
  const what = pick(making)
  attempt(what, user)
  if (!operation) return undefined

  let made = 0
  let lost: 'request' | 'answer' | undefined = pick(['request', 'answer', 'answer'])
  phone.request = async ({ url, data = {} }) => {
    const path = url.replace(/^\/api\//i, '')
    const way = path === operation ? lost : undefined
    if (way) lost = undefined
    if (way === 'request') throw noAnswer
    try {
      const answer = ok(JSON.parse(JSON.stringify(server.ask(path, data) ?? null)))
      if (path === operation) made++
      if (!way) return answer
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
      return { code: 500, msg: error.message, data: null }
    }
    throw noAnswer
  }
  // The user recognises his document.
  phone.answer = ({ message }) => (!!made === !message?.includes('是否仍要提交') ? 'confirm' : 'cancel')
  setSession({ ...session, ids: () => ({ userId: `${seed}`, merchantId: '' }), userName: () => user.user.userName })
  const save = () =>
    makers[operation]!(form as never).catch((error) => {
      if (error !== noAnswer) throw error
    })
  if (await save()) return undefined // refused
  const related = Object.keys(Object.values(areas).find((area) => what in area)!)
  for (let left = whole(0, 6); left > 0; left--)
    attempt(pick((whole(0, 1) ? related : business).filter((step) => !isEnd(step))))
  phone.page = { ...phone.page } // he fills in a new form
  const answer = await save()
  return made || answer?.code === 200 ? { seed, what, made } : undefined
}

it('makes a document once whose answer got lost', { timeout: 120_000 }, async () => {
  const saved = []
  for (let seed = 1; seed <= 400; seed++) saved.push(await savedTwice(seed))
  const documents = saved.filter((one) => !!one)
  expect(new Set(documents.map(({ what }) => what)).size).toBe(making.length)
  expect(documents.filter(({ made }) => made !== 1)).toEqual([])
})
