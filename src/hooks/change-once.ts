import { type KindName, refresh } from '@/services/changes'
import { showTipConfirm } from '@/utils/dialogs'
import { type ApiResponse, notSent } from '@/utils/request/types'
import { hideToast } from '@/utils/toast'

/** Stands for the answer to a step that has been taken before: all that still shows it as open loads again. */
export async function doneAlready(kind: KindName): Promise<ApiResponse> {
  refresh(kind)
  hideToast()
  await showTipConfirm('该操作已经完成，没有重复提交。如本次填写的内容有变动，请在详情中核对')
  return { code: 200, msg: '', data: null }
}

interface Step<Row> {
  /** What it changes, as the operations name it. */
  kind: KindName
  load: () => Promise<ApiResponse<Row>>
  isDone: (row: Row) => boolean
  /** Hears how the record is now. */
  send: (row: Row) => Promise<ApiResponse>
}

/**
 * Takes a step that must not be taken twice, such as receiving a parcel. The record is read first: an attempt whose
 * answer got lost, or a colleague, may have done it. A new record is made by `createOnce`.
 */
export async function changeOnce<Row>({ kind, load, isDone, send }: Step<Row>): Promise<ApiResponse> {
  const { code, data } = await load()
  if (code !== 200 || data === null) return notSent
  return isDone(data) ? doneAlready(kind) : send(data)
}
