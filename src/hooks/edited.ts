import { type Ref, provide } from 'vue'
import {
  type CollectionLine,
  type ReceivablesInfo,
  doubtfulLines,
  hasMoneyMoved,
  isCollection,
  mergeCollection,
  withWallet,
} from '@/models/collection'
import type { Merged } from '@/services/changes'
import { askWhose, confirm, showTipConfirm } from '@/utils/dialogs'
import { type Fields, isSame, isUnchanged, merge } from '@/utils/merge'
import { compare } from '@/utils/money'
import { type ApiResponse, notSent } from '@/utils/request/types'
import { hideToast } from '@/utils/toast'
import { type FieldLabels, type Versions, conflicts, describe, labelsOf, restorations, rowLabels } from './field-names'
import { useRecord } from './record'
import { type SaveOptions, useSave } from './save'

interface FormOptions<Values, Record> {
  /** Loads the record to edit. Without it the form creates a new one. */
  load?: () => Promise<ApiResponse<Record>>
  /** Converts the record to the form's values. */
  read: (record: Record) => Partial<Values>
  /** The loaded record isn't edited: a new one begins with its values. */
  isTemplate?: boolean
  /**
   * The values that can't be changed any more, such as the amount of what was paid, as the record has them. They may have
   * become fixed while the form was open; `values` is what the user has entered.
   */
  settled?: (record: Record, values: Values) => Partial<Values>
  /** Called each time the form has been filled from a record. */
  filled?: (record: Record) => void
  /** For the question that names the values which a colleague has changed, too. */
  labels?: FieldLabels
}

interface SavingOptions<Record, Answer, Row> extends Omit<SaveOptions<Answer, Row>, 'send'> {
  /**
   * Saves the form's values, which by then include the changes of colleagues; `merged` confirms that to the compiler.
   * `record` was loaded just before.
   */
  edit: (merged: <Sent>(sent: Sent) => Merged<Sent>, record: Record, row: Row) => Promise<ApiResponse<Answer>>
  /** Creates a new record. */
  add?: (row: Row) => Promise<ApiResponse<Answer>>
}

const copyOf = <Value>(value: Value): Value => JSON.parse(JSON.stringify(value))

const customerIdOf = ({ customer }: { customer?: { id?: string } }) => customer?.id

/**
 * Asks whether an entered payment is the same as one that somebody has saved meanwhile. Undefined if the user closes the
 * question.
 */
async function askWhichPayment(lines: CollectionLine[]) {
  hideToast()
  const answer = await confirm({
    title: '可能重复的收款',
    message: [
      '刚刚已保存了相同的收款：',
      ...lines.map(({ name, amount }) => `${name} ¥${amount}`),
      '与您填写的是同一笔吗？',
    ].join('\n'),
    cancelText: '不是，另收一笔',
    confirmText: '是同一笔',
    tellDismissal: true,
  })
  return answer === 'dismiss' ? undefined : answer === 'confirm' ? 'same' : 'further'
}

/**
 * The values of a form for a new or an existing record. Colleagues may change the record while the form is open: before
 * saving it is loaded again, and only the user's changes are sent. If both have changed the same value the user
 * decides; if money has moved, he sees that first.
 */
export function useEdited<Values extends object, Record extends object>(
  values: Values,
  { load, read, isTemplate = false, settled, filled, labels: fieldLabels = {} }: FormOptions<Values, Record>,
) {
  const labels = labelsOf(fieldLabels)
  provide(rowLabels, labels)
  let before: Partial<Values> = {}
  /** What was sent without getting an answer. */
  let unanswered: Partial<Values> = {}

  function fill(record: Record, entered?: Values) {
    const shown = read(record)
    before = copyOf(shown)
    Object.assign(values, entered ?? shown)
    filled?.(record)
  }
  const { record, state, reload } = useRecord(load, { loaded: (loaded) => fill(loaded) })

  /** Names what the user has changed of the `fixed` values, which are restored; a collection has a notice of its own. */
  function describeRestored(fixed: Partial<Values>, wanted: Fields, merged: Fields) {
    const lost = Object.keys(fixed).filter(
      (key) => !isCollection(merged[key]) && !isUnchanged(wanted[key], merged[key]),
    )
    return describe(labels, lost, [wanted, merged, merged], restorations)
  }
  /** Adds what was collected meanwhile. False if the user closes the question about it. */
  async function mergeCollections(merged: Values, keys: (keyof Values)[], now: Partial<Values>) {
    const doubtful = keys.flatMap((key) => doubtfulLines(...collectionsOf(key, now)))
    const payment = doubtful.length ? await askWhichPayment(doubtful) : 'same'
    for (const key of keys) merged[key] = mergeCollection(collectionsOf(key, now), payment === 'further') as never
    return !!payment
  }
  const collectionsOf = (key: keyof Values, now: Partial<Values>) =>
    [values[key], before[key], now[key]] as [ReceivablesInfo, ReceivablesInfo, ReceivablesInfo]
  /** Lets the user decide about what a colleague has changed, too. False if he closes the question. */
  async function decideConflicts(merged: Values, keys: (keyof Values)[], entered: Values, now: Partial<Values>) {
    if (!keys.length) return true
    const lines = describe(labels, keys as string[], [entered, before, now] as Versions, conflicts)
    const whose = await askWhose(['其他账号刚刚修改了相同的内容：', ...lines])
    const theirs = merge(entered, before, now, true).merged
    if (whose === 'theirs') for (const key of keys) merged[key] = theirs[key]
    return !!whose
  }
  /**
   * Leaves each amount from a wallet with the customer for whom it was entered. True if the user has to look at it
   * again.
   */
  function keepWallets(merged: Values, now: Partial<Values>) {
    const [customer, ownCustomer, customerNow] = [merged, values, now].map(customerIdOf)
    if (customer === ownCustomer && customer === customerNow) return false
    let isChanged = false
    for (const key of Object.keys(merged) as (keyof Values)[]) {
      if (!isCollection(merged[key])) continue
      const [own, , saved] = collectionsOf(key, now)
      const { walletAmount } = customer === ownCustomer ? own : saved
      merged[key] = withWallet(merged[key], walletAmount) as never
      isChanged ||= compare(walletAmount, own.walletAmount) !== 0
    }
    return isChanged
  }
  /**
   * Loads the record again and adds the changes of colleagues to the form. Undefined if that fails or if the user has to
   * check the form: then nothing may be saved.
   */
  async function takeOverChanges(): Promise<{ changed: boolean } | undefined> {
    const { code, data } = await load!()
    if (code !== 200 || !data) return
    const now = copyOf(read(data))
    // What the lost attempt has saved is the user's own change, not that of a colleague.
    for (const key of Object.keys(unanswered) as (keyof Values)[])
      if (isSame(now[key], unanswered[key])) before[key] = now[key]
    const { merged: wanted, changedByOthers } = merge(values, before, now)
    // What can't be changed any more is as the record has it: nothing is asked about it.
    const fixed = settled?.(data, values) ?? {}
    const entered = { ...values, ...fixed }
    const { merged, conflicts: conflicting } = merge(entered, before, now)
    const restored = describeRestored(fixed, wanted as Fields, merged as Fields)

    const collections = changedByOthers.filter((key) => isCollection(now[key]))
    const openCollections = collections.filter((key) => !(key in fixed))
    const others = conflicting.filter((key) => !openCollections.includes(key))
    if (!(await mergeCollections(merged, openCollections, now))) return
    if (!(await decideConflicts(merged, others, entered, now))) return
    const hasOtherWallet = keepWallets(merged, now)
    const hasToCheckMoney = hasOtherWallet || collections.some((key) => hasMoneyMoved(...collectionsOf(key, now)))

    record.value = data
    fill(data, merged)
    if (!restored.length && !hasToCheckMoney) return { changed: changedByOthers.length > 0 }
    await showTipConfirm(
      [
        ...(restored.length ? ['以下内容已不能修改，已恢复原值：', ...restored] : []),
        `${hasToCheckMoney ? '收款明细已有更新，' : ''}请核对后再保存`,
      ].join('\n'),
    )
  }

  /** Saves the form: see `useSave`. */
  function useSaving<Answer, Row = void>(
    { edit, add, check, ...options }: SavingOptions<Record, Answer, Row>,
    lock?: Ref<boolean>,
  ) {
    const isNew = !load || isTemplate
    async function send(row: Row): Promise<ApiResponse<Answer>> {
      if (isNew) return add!(row)
      const result = await takeOverChanges()
      if (!result || (result.changed && check && !(await check(row)))) return notSent
      unanswered = copyOf(values)
      const answer = await edit((sent) => sent as Merged<typeof sent>, record.value!, row)
      unanswered = {}
      return answer
    }
    return useSave({ ...options, check, send }, lock)
  }
  return { record, state, reload, useSaving }
}

/** `useEdited` and its saving in one, for forms that need them in the same place. */
export function useForm<Values extends object, Record extends object, Answer, Row = void>(
  values: Values,
  {
    load,
    read,
    isTemplate,
    settled,
    filled,
    labels,
    ...saving
  }: FormOptions<Values, Record> & SavingOptions<Record, Answer, Row>,
) {
  const { useSaving, ...edited } = useEdited(values, { load, read, isTemplate, settled, filled, labels })
  return { ...edited, ...useSaving(saving) }
}
