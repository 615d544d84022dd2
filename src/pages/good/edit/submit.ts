import type { Ref } from 'vue'
import { useDictionary } from '@/hooks/dictionary'
import { useSave } from '@/hooks/save'
import { showSuccess } from '@/hooks/success'
import type { GoodRecord, GoodRefreshPayload } from '@/models/good/record'
import { isInTransit } from '@/models/good/states'
import { type NewGood, goodService } from '@/services/good'
import { usePage } from '@/shell'
import { confirm } from '@/utils/dialogs'
import { toServerTime } from '@/utils/request/clock'
import { hideToast, showToast } from '@/utils/toast'
import { createGood } from './create-good'
import type { StockForm } from './form'
import { listItemOf, recordOf } from './record'

/** The button of a new item: not yet for the shelf, still on its way, on the shelf at once. */
export type StockInStatus = 1 | 2 | 3

/** The server's answer to an edit that somebody else has overtaken. */
const OVERTAKEN = 10001

/** Takes the item into stock, or saves what was edited. */
export function useSubmit(form: StockForm, lock: Ref<boolean>, answer: (added: NewGood) => void) {
  const page = usePage()
  const { values, fields, rows, loaded, good, opened, remarks, parentCategoryId, account, editing, awaited, reload } =
    form
  const { getDicOptionById } = useDictionary()

  let record: GoodRecord

  async function isNumberFree({ shopGoodNo }: GoodRecord) {
    if (!shopGoodNo || shopGoodNo === good.value?.shopGoodNo) return true
    showToast({ type: 'loading', message: '加载中' })
    const { code, data } = await goodService.getGoodNoRepeat({ shopGoodNo }).finally(hideToast)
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
  async function check(status?: StockInStatus) {
    showToast({ type: 'loading', message: '加载中' })
    await account.coming
    const showimgUrlList = rows.value.outPictures ? values.showimgUrlList : (loaded.value?.showimgUrlList ?? [])
    record = recordOf(
      { ...values, showimgUrlList },
      {
        rows: rows.value,
        config: fields.value,
        parentCategoryId: parentCategoryId.value,
        status,
        edited: good.value && { good: good.value, updateTime: toServerTime(opened.value), remarks: remarks.value },
      },
    )
    return isNumberFree(record)
  }

  async function add() {
    const added = await createGood(record)
    if (added.code === 200 && awaited) answer(added.data!)
    return added
  }
  async function update() {
    const saved = await goodService.updateGood(record, () => (isMoved() ? undefined : newValues()))
    if (saved.code !== OVERTAKEN) return saved
    hideToast()
    await confirm({
      title: '编辑失败',
      message: '商品信息在您编辑期间，已被其他账号修改，为保证信息准确，请重新编辑。',
      showCancel: false,
      confirmText: '重新编辑',
    })
    showToast({ type: 'loading', message: '加载中' })
    await reload()
    return saved
  }
  /** Into the marketplace or out of it: which lists show the item now, only the server knows. */
  const isMoved = () => record.isB2BSync !== (good.value?.isB2BSync ?? 0)
  const newValues = (): GoodRefreshPayload => ({
    type: 'update-good',
    detail: {
      id: record.id!,
      item: listItemOf(record, values, getDicOptionById('ProductSource', values.productSource).name, fields.value),
    },
  })

  if (editing) return useSave({ check, send: update }, lock).save
  const showWhatCameIn = (result: NewGood | null, status?: StockInStatus) =>
    showSuccess(page, `pages/good/success/${isInTransit({ status }) ? 'way' : 'arrive'}-success`, {
      result,
      name: record.name,
    })
  return useSave({ check, send: add, done: awaited ? undefined : showWhatCameIn }, lock).save
}
