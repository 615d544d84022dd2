import { useDictionary } from '@/hooks/dictionary'
import { type Lock, useSave } from '@/hooks/save'
import { prepareSuccess, showSuccess } from '@/hooks/success'
import { accountCorrected, correctedAccount } from '@/hooks/usual-account'
import type { GoodRecord, GoodRefreshPayload } from '@/models/good/record'
import { isInTransit } from '@/models/good/states'
import { type Merged, dispatchRefreshEvent } from '@/services/changes'
import { isUnanswered, tellToPick } from '@/services/creates'
import { type NewGood, goodService } from '@/services/good'
import { usePage } from '@/shell'
import { confirm, showTipConfirm } from '@/utils/dialogs'
import { isSame } from '@/utils/merge'
import { toServerTime } from '@/utils/clock'
import type { Draft } from './draft'
import type { StockForm } from './form'
import { listItemOf, recordOf } from './record'

/** The stock-in buttons: 1 in stock but not on the shelf, 2 in transit, 3 on the shelf right away. */
export type StockInStatus = 1 | 2 | 3

/** The server's code for an item that somebody else has changed since it was loaded. */
const CHANGED_MEANWHILE = 10001

/** Returns the function that adds the item to the stock or saves its changes. */
export function useSubmit(form: StockForm, draft: Draft, lock: Lock, answer: (added: NewGood) => void) {
  const { values, fields, rows, loaded, good, requestedAt, remarks, parentCategoryId } = form

  /**
   * The pictures for outsiders. Who may not see them leaves them as they are, but not in a copy with pictures of its own:
   * customers would be shown another bag.
   */
  function picturesForOutsiders() {
    if (rows.value.outPictures) return values.showimgUrlList
    const { imgUrlList, showimgUrlList = [] } = loaded.value ?? {}
    return good.value || isSame(values.imgUrlList, imgUrlList) ? showimgUrlList : []
  }
  /** The record to save. */
  function toRecord(status?: StockInStatus) {
    return recordOf(
      { ...values, showimgUrlList: picturesForOutsiders() },
      {
        rows: rows.value,
        config: fields.value,
        parentCategoryId: parentCategoryId.value,
        status,
        edited: good.value && { good: good.value, updateTime: toServerTime(requestedAt.value), remarks: remarks.value },
      },
    )
  }

  async function isNumberFree({ shopGoodNo }: GoodRecord) {
    // A stock-in without an answer may have used it itself.
    if (!shopGoodNo || shopGoodNo === good.value?.shopGoodNo || isUnanswered()) return true
    const { code, data } = await goodService.getGoodNoRepeat({ shopGoodNo })
    if (code !== 200 || !data) return true
    return (
      (await confirm({
        title: '店铺货编重复',
        message: '检测到已有相关店铺货编的商品',
        cancelText: '返回修改',
        confirmText: '确认入库',
      })) === 'confirm'
    )
  }
  /**
   * Whether a colleague has corrected the provider's account since the form has filled it in, or it didn't come then. It's
   * taken over.
   */
  async function renewAccount() {
    const request = form.payAccountRequest
    await request.done
    const { productProvider: provider, payAccount } = values
    const corrected = provider && payAccount === request.filled && (await correctedAccount(provider.id, payAccount))
    if (corrected) values.payAccount = request.filled = corrected
    return !!corrected
  }
  async function check() {
    const [isCorrected] = await Promise.all([renewAccount(), form.needMarketSetting()])
    if (!isCorrected) return isNumberFree(toRecord())
    await showTipConfirm(accountCorrected)
    return false
  }
  return form.editing
    ? useEditedGood(form, check, toRecord, lock)
    : useNewGood(form, draft, check, toRecord, answer, lock)
}
type ToRecord = (status?: StockInStatus) => GoodRecord

function useNewGood(
  { values, awaited }: StockForm,
  draft: Draft,
  check: () => Promise<boolean>,
  toRecord: ToRecord,
  answer: (added: NewGood) => void,
  lock: Lock,
) {
  const page = usePage()
  if (!awaited) prepareSuccess('pages/good/success/arrive-success', 'pages/good/success/way-success')
  async function send(status?: StockInStatus) {
    draft.store()
    const added = await goodService.addGood(toRecord(status))
    if (added.code === 200) await draft.forget()
    // The server may keep it: the item may have another name and other photos by now, or an earlier attempt has taken it in.
    if (added.code === 200 && draft.taken.length) draft.drop(draft.taken).catch(console.error)
    if (added.code === 200 && awaited) await (added.data ? answer(added.data) : tellToPick('商品'))
    return added
  }
  function showStockedIn(result: NewGood | null, status?: StockInStatus) {
    const path = `pages/good/success/${isInTransit({ status }) ? 'way' : 'arrive'}-success` as const
    const count = Number(values.productCount) || 1
    return showSuccess(page, result ? path : undefined, { result, name: result?.name ?? values.name, count })
  }
  return useSave({ check, send, done: awaited ? undefined : showStockedIn }, lock).save
}

function useEditedGood(form: StockForm, check: () => Promise<boolean>, toRecord: ToRecord, lock: Lock) {
  const { values, fields, good } = form
  const { getDicOptionById } = useDictionary()

  const isMoved = ({ wareHouseId }: GoodRecord) => wareHouseId !== good.value?.wareHouse?.id
  /**
   * The item's new values for the lists. Undefined if it was added to the marketplace or removed from it: then the
   * lists there have to load again.
   */
  function newValues(saved: GoodRecord): GoodRefreshPayload | undefined {
    if (saved.isB2BSync !== (good.value?.isB2BSync ?? 0)) return
    const source = getDicOptionById('ProductSource', values.productSource).name
    const item = { ...listItemOf(saved, values, source, fields.value), ...(isMoved(saved) && { shopName: '' }) } // of the former place
    return { type: 'update-good', detail: { id: saved.id!, item, more: true } }
  }
  async function edit(merged: (sent: GoodRecord) => Merged<GoodRecord>) {
    const edited = toRecord()
    const saved = await goodService
      .updateGood(merged(edited), () => newValues(edited))
      .finally(() => isMoved(edited) && dispatchRefreshEvent('count')) // nobody should look for it where it was
    if (saved.code === CHANGED_MEANWHILE)
      await showTipConfirm('商品刚刚又被其他账号修改，您填写的内容还在，请再保存一次')
    return saved
  }
  return form.useSaving({ check, edit }, lock).save
}
