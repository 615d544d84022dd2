/*
 * Answers requests about collecting money for orders and deposits: which accounts can be chosen,
 * which payment codes a document has, closing a code and replacing a collection. The client names
 * a document by its kind and id, and `findCollecting` turns these into the stored document that
 * the other steps read or change. A new collection is put in place after the wallet part, the
 * state of the document and the lines already collected have been checked.
 */
import type { CollectionLine, VnxBusType } from '@/models/collection'
import { isByCode, isCollected } from '@/models/collection'
import { AdjustType } from '@/models/customer/ledger'
import { isInUse } from '@/models/in-use'
import { visibleCases } from '../store/after-sales.ts'
import { type Context, refuse } from '../store/context.ts'
import { visibleEntries } from '../store/daily.ts'
import { type Deposit, bookingsOf, findDeposit, isOver, matchesOf } from '../store/deposits.ts'
import {
  type Collection,
  type Refund,
  type Source,
  checkWalletPart,
  collectAnew,
  withExpiry,
  voidCode,
} from '../store/money.ts'
import { findOrder, isKept, visibleOrders } from '../store/orders.ts'
import { collectionsOf } from '../store/payments.ts'
import { visibleReturns } from '../store/purchase-returns.ts'
import { check, need } from '../store/rights.ts'
import { visibleServices } from '../store/services.ts'
import type { Operations } from './operations.ts'

/**
 * Gives the cause that `collectAnew` receives for each kind of document. As a Record over
 * `VnxBusType`, it stops compiling when a kind is added without a cause.
 */
const walletCauses: Record<VnxBusType, number> = {
  order: AdjustType.order,
  bookedorder: AdjustType.book,
  depositmatch: AdjustType.find,
}
/** Finds the document with a collection; `kind` is the client's name for its kind. */
function findCollecting(
  context: Context,
  kind: VnxBusType,
  id: string,
): Source & {
  customerId: string
  collection: Collection
  cases?: { payment?: Refund }[]
  returned?: string
} {
  // Orders have a lookup of their own; the other two kinds are both deposits and differ just in
  // the 'booked' or 'matched' passed on.
  if (kind === 'order') return findOrder(context, id)
  return findDeposit(context, kind === 'bookedorder' ? 'booked' : 'matched', id)
}
/** Whether nothing of the document is left that a customer could pay for. */
const isFinished = (context: Context, kind: VnxBusType, id: string) =>
  kind === 'order'
    ? !isKept(findOrder(context, id))
    : isOver(context.merchant, findCollecting(context, kind, id) as Deposit)

/** The collections of all documents that the user sees. */
const seenCollections = (context: Context) =>
  [
    ...visibleOrders(context),
    ...bookingsOf(context),
    ...matchesOf(context),
    ...visibleCases(context),
    ...visibleReturns(context),
    ...visibleServices(context, 'appraisal'),
    ...visibleServices(context, 'maintenance'),
    ...visibleEntries(context),
  ].flatMap(({ collection }) => collection ?? [])

/**
 * Lists the accounts in use by group, with `codes` just those that have a `code`. Groups left
 * without an account are dropped, so each group answered has at least one option.
 */
const accountGroupsOf = ({ merchant }: Context, codes: boolean) =>
  merchant.accountGroups.flatMap(({ id, name }) => {
    const option = merchant.accounts
      .filter((account) => account.groupId === id && isInUse(account) && (!codes || account.code))
      .map((account) => ({ id: account.id, name: account.name }))
    return option.length ? [{ id, name, option }] : []
  })

export const operations: Operations = {
  '/api/Receivables/GetSettlementSelect': (_, context) => {
    const list = accountGroupsOf(context, false)
    // Offers the first account of each of the first two groups as a shortcut. `option[0]!` holds
    // because `accountGroupsOf` leaves out empty groups.
    return { list, common: list.slice(0, 2).map(({ name, option }) => ({ ...option[0]!, parentName: name })) }
  },
  '/api/Receivables/GetQrSettlementAccounts': (_, context) => accountGroupsOf(context, true),
  '/api/ReceivableManage/GetColQrCodeUrls': ({ vnxBusType, vnxOrderCode, notIncVnxRecAccountNos = [] }, context) =>
    findCollecting(context, vnxBusType, vnxOrderCode)
      .collection.accounts.filter(
        (line) => isByCode(line) && !notIncVnxRecAccountNos.includes(line.settlementAccountNo),
      )
      .map(withExpiry)
      .map((line: CollectionLine) => ({
        qrCodeUrl: line.qrCodeUrl!,
        accountName: line.name,
        expiresTime: line.qrExpiresTime,
        payAmount: line.amount,
        payStatus: line.settlementStatus,
      })),
  '/api/ReceivableManage/CloseQrOrder': ({ vnxRecAccountNo }, context) => {
    const collections = collectionsOf(context.merchant)
    const isIt = ({ accounts }: Collection) =>
      accounts.some(({ settlementAccountNo }) => settlementAccountNo === vnxRecAccountNo)
    // Stops a user from closing a code on a document they can't see. A number found in no
    // collection passes this check and goes on to `voidCode`, while one that exists has to be in a
    // collection the user sees.
    check(!collections.some(isIt) || seenCollections(context).some(isIt))
    voidCode(collections, vnxRecAccountNo)
  },
  '/api/Receivables/ModifyReceivablesInfo': ({ vnxBusType, orderCode, ...given }, context) => {
    need(context, 'receipt_bill_zhaoshang')
    const document = findCollecting(context, vnxBusType, orderCode)
    checkWalletPart(context.merchant, document, given)
    if (isFinished(context, vnxBusType, orderCode)) refuse('该订单已取消或全部退货，不可收款')
    // The key joins account and amount, with the amount made a number so that its notation doesn't
    // matter: "100.00" and 100 both end in 100.
    const kept = new Set(given.accounts.map(({ colSetAccId, amount }) => `${colSetAccId} ${Number(amount)}`))
    // Money already received can't be edited away, so a collected line has to reappear with the
    // same account and amount. Lines not yet collected may be changed or left out.
    for (const line of document.collection.accounts.filter(isCollected))
      if (!kept.has(`${line.colSetAccId} ${Number(line.amount)}`)) refuse('已收款的明细不可修改或删除')
    // The former collection is passed along as the last argument and replaced by the result. Being
    // the last step, it isn't reached when a check above refuses.
    document.collection = collectAnew(
      context,
      given,
      document.customerId,
      { ...document, cause: walletCauses[vnxBusType] },
      document.collection,
    )
  },
}
