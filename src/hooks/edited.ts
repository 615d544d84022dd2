import { type InjectionKey, type Ref, inject, provide } from 'vue'
import { hasMoneyMoved, isCollection, mergeCollection } from '@/models/collection'
import { namesOf } from '@/models/source-item'
import type { Merged } from '@/services/changes'
import { askWhose, showTipConfirm } from '@/utils/dialogs'
import { type Fields, isRecord, merge } from '@/utils/merge'
import { type ApiResponse, notSent } from '@/utils/request/types'
import { hideToast } from '@/utils/toast'
import { useRecord } from './record'
import { type SaveOptions, useSave } from './save'

interface RowLabel {
  label: string
  /** Its value is the id of a choice, which says nothing to the user. */
  holdsId: () => boolean
}
/** The labels of the form's rows, by the names of their values. */
export const rowLabels: InjectionKey<Map<string, RowLabel>> = Symbol('labels of rows')
/** The same for fields that stand in no row, such as the price in a line of goods. */
export function useFieldLabels(fields: { [name: string]: string }) {
  const labels = inject(rowLabels, undefined)
  for (const [name, label] of Object.entries(fields)) labels?.set(name, { label, holdsId: () => false })
}

interface FormOptions<Values, Record> {
  /** Reads the record that is edited. Without it a new one is made. */
  load?: () => Promise<ApiResponse<Record>>
  /** What the form shows of it. */
  read: (record: Record) => Partial<Values>
  /** It only gives a new record its first values. */
  isTemplate?: boolean
  /** Hears of the record whenever the form has taken its values. */
  filled?: (record: Record) => void
}

interface SavingOptions<Record, Answer, Row> extends Omit<SaveOptions<Answer, Row>, 'send'> {
  /**
   * Changes the record, which is given as it is now. The form has taken over by then what others have saved; `merged`
   * only marks what is sent as such for the compiler.
   */
  edit: (merged: <Sent>(sent: Sent) => Merged<Sent>, record: Record, row: Row) => Promise<ApiResponse<Answer>>
  /** Makes a new one. */
  add?: (row: Row) => Promise<ApiResponse<Answer>>
}

const copyOf = <Value>(value: Value): Value => JSON.parse(JSON.stringify(value))

/** A value as a question can quote it: texts and names. An id says nothing. */
function quote(value: unknown, { holdsId }: RowLabel) {
  if (holdsId()) return ''
  if (typeof value !== 'object' || !value) return String(value ?? '') || '（空）'
  const named = [value].flat().filter((one) => !!(one as { name?: string } | undefined)?.name) as { name: string }[]
  return namesOf(named)
}

/** A record in its three states, or each of those in a list. */
function sameRecords(mine: unknown, was: unknown, now: unknown): [Fields, Fields, Fields][] {
  if (isRecord(mine) && isRecord(was) && isRecord(now)) return [[mine, was, now]]
  if (!Array.isArray(mine) || !Array.isArray(was) || !Array.isArray(now)) return []
  return mine.flatMap((one) => {
    const isOne = (other: Fields) => !!one.id && other.id === one.id
    return sameRecords(one, was.find(isOne), now.find(isOne))
  })
}

/**
 * The values of a form that edits a record, or makes a new one. Others may change the record while the form is open: it
 * is read again before anything is sent, and only what the user has entered changes. Where a colleague has changed the
 * same, the user decides; where money has moved, he sees it first.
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

  /** Tells for each row what both have changed it to. A row's value may lie in a record of the form, or in a list of them, whose element's name is then the prefix. */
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
    for (const key of collections)
      merged[key] = mergeCollection(values[key] as never, before[key] as never, now[key] as never) as never
    const hasToLook = collections.some((key) =>
      hasMoneyMoved(values[key] as never, before[key] as never, now[key] as never),
    )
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

/** The same for a form whose values and saving stand in one place. */
export function useForm<Values extends object, Record extends object, Answer, Row = void>(
  values: Values,
  { load, read, isTemplate, filled, ...saving }: FormOptions<Values, Record> & SavingOptions<Record, Answer, Row>,
) {
  const { useSaving, ...edited } = useEdited(values, { load, read, isTemplate, filled })
  return { ...edited, ...useSaving(saving) }
}
