import { type InjectionKey, type Ref, inject, provide } from 'vue'
import {
  type CollectionLine,
  type ReceivablesInfo,
  doubtfulLines,
  hasMoneyMoved,
  isCollection,
  mergeCollection,
} from '@/models/collection'
import { namesOf } from '@/models/source-item'
import type { Merged } from '@/services/changes'
import { askWhose, confirm, showTipConfirm } from '@/utils/dialogs'
import { type Fields, isRecord, merge } from '@/utils/merge'
import { type ApiResponse, notSent } from '@/utils/request/types'
import { hideToast } from '@/utils/toast'
import { useRecord } from './record'
import { type SaveOptions, useSave } from './save'

interface RowLabel {
  label: string
  /** Whether the row's value is an id, which says nothing to the user. */
  holdsId: () => boolean
}
/** The labels of the form's rows, by the names of their values. */
export const rowLabels: InjectionKey<Map<string, RowLabel>> = Symbol('labels of rows')
/** Labels for fields that stand in no row, such as the price in a line of goods. */
export function useFieldLabels(fields: { [name: string]: string }) {
  const labels = inject(rowLabels, undefined)
  for (const [name, label] of Object.entries(fields)) labels?.set(name, { label, holdsId: () => false })
}

interface FormOptions<Values, Record> {
  /** Loads the record to edit. Without it a new record is made. */
  load?: () => Promise<ApiResponse<Record>>
  /** The form's values for a record. */
  read: (record: Record) => Partial<Values>
  /** The record only gives a new one its first values. */
  isTemplate?: boolean
  /** Called whenever the form has taken over a record. */
  filled?: (record: Record) => void
}

interface SavingOptions<Record, Answer, Row> extends Omit<SaveOptions<Answer, Row>, 'send'> {
  /**
   * Saves the record, whose present state is given. Before, the form has taken over the changes of colleagues; `merged`
   * marks the values as such for the compiler.
   */
  edit: (merged: <Sent>(sent: Sent) => Merged<Sent>, record: Record, row: Row) => Promise<ApiResponse<Answer>>
  /** Creates a new record. */
  add?: (row: Row) => Promise<ApiResponse<Answer>>
}

const copyOf = <Value>(value: Value): Value => JSON.parse(JSON.stringify(value))

/** A value as a question quotes it: texts and names, but no ids. */
function quote(value: unknown, { holdsId }: RowLabel) {
  if (holdsId()) return ''
  if (typeof value !== 'object' || !value) return String(value ?? '') || '（空）'
  const named = [value].flat().filter((one) => !!(one as { name?: string } | undefined)?.name) as { name: string }[]
  return namesOf(named)
}

/**
 * A record in its three states: the user's, the one that was loaded, and the present one. Or the same for each record
 * in a list.
 */
function sameRecords(mine: unknown, was: unknown, now: unknown): [Fields, Fields, Fields][] {
  if (isRecord(mine) && isRecord(was) && isRecord(now)) return [[mine, was, now]]
  if (!Array.isArray(mine) || !Array.isArray(was) || !Array.isArray(now)) return []
  return mine.flatMap((one) => {
    const isOne = (other: Fields) => !!one.id && other.id === one.id
    return sameRecords(one, was.find(isOne), now.find(isOne))
  })
}

/** Asks whether a payment that was entered is the one that stands there since. Nothing where the user leaves the question. */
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
  { load, read, isTemplate = false, filled }: FormOptions<Values, Record>,
) {
  const labels = new Map<string, RowLabel>()
  provide(rowLabels, labels)
  let before: Partial<Values> = {}

  function fill(record: Record, entered?: Values) {
    const shown = read(record)
    before = copyOf(shown)
    Object.assign(values, entered ?? shown)
    filled?.(record)
  }
  const { record, state, reload } = useRecord(load, { loaded: (loaded) => fill(loaded) })

  /**
   * Lists the rows that both have changed, with both values. A row's value may lie in a record of the form or in a list
   * of records, whose name then stands before it.
   */
  function tellRows(disputed: string[], own: Fields, old: Fields, theirs: Fields, prefix = ''): string[] {
    return disputed.flatMap((key) => {
      const row = labels.get(key)
      const [mine, was, now] = [own[key], old[key], theirs[key]]
      if (!row)
        return sameRecords(mine, was, now).flatMap(([mine, was, now]) =>
          tellRows(merge(mine, was, now).disputed, mine, was, now, mine === own[key] ? prefix : `${mine.name ?? ''} `),
        )
      const [foreign, entered] = [quote(now, row), quote(mine, row)]
      const label = prefix + row.label
      return foreign && entered ? [label, `对方：${foreign}`, `您：${entered}`] : [label]
    })
  }
  /** Takes over what others have changed since. Nothing, where the user has to look first or the record can't be read. */
  async function catchUp(): Promise<{ changed: boolean } | undefined> {
    const { code, data } = await load!()
    if (code !== 200 || !data) return
    const now = copyOf(read(data))
    const { merged, disputed, foreign } = merge(values, before, now)
    const collections = foreign.filter((key) => isCollection(now[key]))
    const statesOf = (key: keyof Values) =>
      [values[key], before[key], now[key]] as [ReceivablesInfo, ReceivablesInfo, ReceivablesInfo]
    const doubtful = collections.flatMap((key) => doubtfulLines(...statesOf(key)))
    const payment = doubtful.length ? await askWhichPayment(doubtful) : 'same'
    if (!payment) return
    for (const key of collections) merged[key] = mergeCollection(statesOf(key), payment === 'further') as never
    const hasToLook = collections.some((key) => hasMoneyMoved(...statesOf(key)))
    const open = disputed.filter((key) => !collections.includes(key))
    if (open.length) {
      const lines = tellRows(open as string[], values as Fields, before as Fields, now as Fields)
      const whose = await askWhose(['其他账号刚刚修改了相同的内容：', ...lines])
      if (!whose) return
      const theirs = merge(values, before, now, true).merged
      if (whose === 'theirs') for (const key of open) merged[key] = theirs[key]
    }
    record.value = data
    fill(data, merged)
    if (!hasToLook) return { changed: foreign.length > 0 }
    hideToast()
    await showTipConfirm('收款明细已有更新，请核对后再保存')
  }

  /** Saves the form: see `useSave`. */
  function useSaving<Answer, Row = void>(
    { edit, add, check, ...options }: SavingOptions<Record, Answer, Row>,
    lock?: Ref<boolean>,
  ) {
    const isNew = !load || isTemplate
    async function send(row: Row): Promise<ApiResponse<Answer>> {
      if (isNew) return add!(row)
      const caughtUp = await catchUp()
      if (!caughtUp || (caughtUp.changed && check && !(await check(row)))) return notSent
      return edit((sent) => sent as Merged<typeof sent>, record.value!, row)
    }
    return useSave({ ...options, check, send }, lock)
  }
  return { record, state, reload, useSaving }
}

/** `useEdited` and its saving in one, for forms that need them in the same place. */
export function useForm<Values extends object, Record extends object, Answer, Row = void>(
  values: Values,
  { load, read, isTemplate, filled, ...saving }: FormOptions<Values, Record> & SavingOptions<Record, Answer, Row>,
) {
  const { useSaving, ...edited } = useEdited(values, { load, read, isTemplate, filled })
  return { ...edited, ...useSaving(saving) }
}
