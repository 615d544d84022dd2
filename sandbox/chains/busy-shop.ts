import { AdjustType, ScoreType } from '@/models/customer/ledger'
import { dice } from '../seed/random.ts'
import { Refusal } from '../store/context.ts'
import { documentOf } from '../store/money.ts'
import type { World } from '../store/world.ts'
import { Desk } from './shop.ts'
import { steps } from './steps.ts'

/** Lets the first merchant try so many steps of all kinds by chance. What the servers refuse changes nothing. */
function takeSteps(world: World, count: number) {
  const { pick, whole } = dice('busy season')
  for (let at = 0; at < count; at++)
    try {
      steps[pick(Object.keys(steps))]!(
        new Desk(
          world,
          0,
          Array.from({ length: 12 }, () => whole(0, 719)),
        ),
      )
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
    }
}

/**
 * The first merchant has done so much that his customers' money and points have changed for each cause that the client
 * knows, and his goods have been through each business. Causes that the sandbox's operations lack, or that chance may leave
 * out, are added.
 */
export function makeBusy(world: World) {
  takeSteps(world, 6000)
  const { customers, deposits, goods, orders, points, purchaseReturns, settlements, wallet } = world.merchants[0]!
  const [reservation, search] = (['booked', 'matched'] as const).map((wanted) =>
    deposits.find(({ kind }) => kind === wanted),
  )
  const [settlement, purchaseReturn] = [settlements[0]!, purchaseReturns[0]!]
  const { customerId } = customers[0]!
  const entry = (cause: number, document: { id: string; showCode: string }) => ({
    id: world.newId('entry'),
    customerId,
    cause,
    document: documentOf(document),
    amount: '20',
    time: '2026-01-01 12:00:00',
    operator: '',
  })
  for (const known of wallet) if (known.cause === AdjustType.settle) known.document = documentOf(settlement)
  wallet.push(
    entry(AdjustType.order, orders.at(-1)!),
    entry(AdjustType.cancelSettle, settlement),
    entry(AdjustType.buyReturn, purchaseReturn),
  )
  points.push(
    entry(ScoreType.Book, reservation!),
    entry(ScoreType.Find, search!),
    entry(ScoreType.Consign, settlement),
    entry(ScoreType.Recycle, goods.at(-1)!),
    entry(ScoreType.PurchaseReturn, purchaseReturn),
  )
}
