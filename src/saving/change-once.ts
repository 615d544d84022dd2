import type { GivenCollection } from '@/models/collection'
import { paidOf } from '@/models/open-money'
import { type RefreshKey, refresh } from '@/services/changes'
import { showTipConfirm } from '@/utils/dialogs'
import { compare } from '@/utils/money'
import { inYuan } from '@/utils/price'
import { type ApiResponse, notSent } from '@/utils/request/types'

/** The answer for a step that was already taken. All pages that still show it as open load again. */
export async function doneAlready(
  kind: RefreshKey,
  message = '该操作已经完成，没有重复提交。如本次填写的内容有变动，请在详情中核对',
): Promise<ApiResponse> {
  refresh(kind)
  await showTipConfirm(message)
  return { code: 200, msg: '', data: null }
}

/**
 * The answer for a record that others have changed since the form was opened, such as a customer who has just paid: the
 * user has to look at it first. All pages that still show the old one load again.
 */
export async function changedMeanwhile(kind: RefreshKey, message: string): Promise<ApiResponse<never>> {
  refresh(kind)
  await showTipConfirm(message)
  return notSent
}

/**
 * The answer for work on an order that a colleague has cancelled meanwhile. What is sent says that the work goes on or is
 * done, which would undo that, although the customer has his money back. What he has just paid may be among it, if it was
 * saved without an answer: then he must not get it back in cash, too.
 */
export function cancelledMeanwhile(kind: RefreshKey, { receivablesInfo }: { receivablesInfo?: GivenCollection }) {
  const paid = paidOf(receivablesInfo)
  const money = compare(paid, 0) > 0 ? `。已收款${inYuan(paid)}，请先查看客户钱包余额，以免重复退款` : ''
  return changedMeanwhile(kind, `该单刚刚已取消，本次填写的内容没有保存${money}`)
}

interface Step<Row> {
  /** The kind of record that the step changes, as in `src/services/changes.ts`. */
  kind: RefreshKey
  load: () => Promise<ApiResponse<Row>>
  isDone: (row: Row) => boolean
  /** Gets the current record. */
  send: (row: Row) => Promise<ApiResponse>
}

/**
 * Takes a step that must not be taken twice, such as receiving a parcel. The record is loaded first, because an earlier
 * attempt without an answer, or a colleague, may have taken the step. New records are made by `creates`.
 */
export async function changeOnce<Row>({ kind, load, isDone, send }: Step<Row>): Promise<ApiResponse> {
  const { code, data } = await load()
  if (code !== 200 || data === null) {
    refresh(kind) // a colleague may have deleted the record
    return notSent
  }
  return isDone(data) ? doneAlready(kind) : send(data)
}
