import { randomUUID } from 'node:crypto'
import type { Page, Request } from 'playwright-core'
import { type Effect, changedFields } from './effects'
import { changes, operationOf, servers } from './watch'

/** What is said because none of the changes arrives at the server. */
export const UNSENT = '网络不佳，请稍后重试'

/** Refusals that are no fault: the app can't know the reason, or offers the action to everybody. */
const known = [
  /不(可|支持)删除$/,
  /\/DeleteProductInfo \d/, // what the item is needed for
  /\/SaveStatusInfo (暂无权限修改|.*已被预订$)/,
  /\/(AddProductInfo|CancelOrder|CancelBookedOrder|DelExpenseInfo) 暂无/,
  // Who lacks the function is offered these all the same.
  /\/((Save|Cancel)SettlementOrder|SavePurchaseReturnInfo|SaveShipmentInfo|SaveLogisticsStatus) 暂无/,
  /\/AfterSales\/SaveOrderShipmentInfo 暂无/,
  /\/(SaveBookedOrder|SaveDepositMatch|CancelMatch|AgainMatch|FindProduct) 暂无/,
  /\/(DelOtherCostInfo|SaveOtherCostInfo|SaveCustomersStatusInfo|DelCustomersinfoById) 暂无/,
]

/** What the server would answer to a change, and which fields it would change. */
async function tryOut(request: Request, settings?: object): Promise<{ code: number; msg: string; changed: string[] }> {
  const headers = { ...(await request.allHeaders()), cookie: `world=${randomUUID()}` }
  const post = (path: string, body: string | null) =>
    fetch(new URL(path, request.url()), { method: 'POST', headers, body })
  const stored = async () => (await fetch(new URL('/sandbox/documents', request.url()), { headers })).json()
  if (settings) await post('/sandbox/settings', JSON.stringify(settings))
  const before = await stored()
  const answer = await (await post(request.url(), request.postData())).json()
  return { ...answer, changed: changedFields(before, await stored()) }
}

interface Options {
  /** Says what is wrong with sending a change now. */
  check?: (operation: string) => string | false
  /** The app hears what the server has answered, otherwise that nothing was stored. */
  succeeds?: boolean
  /** Those of the sandbox. */
  settings?: object
}

/**
 * From now on each change of the phone is made in another world, so that the next one begins at the same records. What the server
 * wouldn't accept, and what the others would store, is there to be taken.
 */
export async function tryChanges(phone: Page, { check, succeeds, settings }: Options = {}) {
  const refused: string[] = []
  const stored: Effect[] = []
  await phone.route(servers, async (route) => {
    const operation = operationOf(route.request())
    if (!changes.includes(operation)) return route.continue()
    const fault = check?.(operation)
    if (fault) refused.push(fault)
    const { changed, ...answer } = await tryOut(route.request(), settings)
    const { code, msg } = answer
    if (code === 200) stored.push({ operation, changed })
    else if (!known.some((answer) => answer.test(`${operation} ${msg}`)))
      refused.push(`${operation} answers ${code}: ${msg}`)
    await route.fulfill({ json: succeeds ? answer : { code: 0, msg: UNSENT } })
  })
  return { takeRefused: () => refused.splice(0), takeStored: () => stored.splice(0) }
}
