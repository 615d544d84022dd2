import { provide } from 'vue'
import { keepWallet } from '@/models/collection'
import { addPayments, moneyNotice } from '@/saving/merge-money'
import { type Merged, dispatchRefreshEvent, refreshPages } from '@/services/changes'
import { usePage } from '@/shell'
import { askWhose, showTipConfirm } from '@/utils/dialogs'
import type { Fields } from '@/utils/is-record'
import { isSame, isUnchanged, merge } from '@/utils/merge'
import { type ApiResponse, notSent } from '@/utils/request/types'
import { useClosing } from './closed-record'
import { type FieldLabels, type Versions, conflicts, describe, labelsOf, restorations, rowLabels } from './field-names'
import { followDay } from './current-day'
import { useEntries } from './entries'
import { useRecord } from './record'
import { type Lock, type SaveOptions, useSave } from './save'

/** How the record becomes the form's values. A value that isn't read would be saved as a new form begins with it. */
type Reading<Values, Record, Unread extends keyof Values> =
  | {
      isTemplate?: undefined
      /** Converts the record to the form's values. */
      read: (record: Record) => Partial<Values> & Omit<NoInfer<Values>, NoInfer<Unread>>
      /** The values that `read` leaves out because no record has them: a mark for the compiler. */
      unread?: Unread[]
    }
  | {
      /** The loaded record isn't edited: a new one begins with some of its values. */
      isTemplate: boolean
      read: (record: Record) => Partial<Values>
    }

type FormOptions<Values, Record, Unread extends keyof Values> = Reading<Values, Record, Unread> & {
  /** Loads the record to edit. Without it the form creates a new one. */
  load?: () => Promise<ApiResponse<Record>>
  /**
   * The values that can't be changed any more, such as the amount of what was paid, as the record has them. They may have
   * become fixed while the form was open; `values` is what the user has entered.
   */
  settled?: (record: Record, values: Values) => Partial<Values>
  /** Whether a colleague has cancelled the record, or why else it can't be changed: the form tells so at once, and closes. */
  cancelled?: (record: Record) => boolean | string
  /**
   * Called each time the form has been filled from a record. `own` is what the user had entered before the changes of
   * colleagues were added.
   */
  filled?: (record: Record, own?: Values) => void
  /** For the question that names the values which a colleague has changed, too. */
  labels?: FieldLabels
  /** What the user enters beside the values, such as goods: who leaves the form is asked before that is lost, too. */
  beside?: () => unknown
}

interface SavingOptions<Record, Answer, Row> extends Omit<SaveOptions<Answer, Row>, 'send'> {
  /**
   * Saves the form's values, which by then include the changes of colleagues; `merged` confirms that to the compiler.
   * `record` was loaded just before.
   */
  edit: (merged: <Sent>(sent: Sent) => Merged<Sent>, record: Record, row: Row) => Promise<ApiResponse<Answer>>
  /**
   * What a colleague has done to the record that the values don't tell, such as a return. It is asked for once the form has
   * his changes, and the user checks them before he saves again.
   */
  news?: (now: Record, before: Record) => string | false | undefined
  /** Creates a new record. */
  add?: (row: Row) => Promise<ApiResponse<Answer>>
}

const copyOf = <Value>(value: Value): Value => JSON.parse(JSON.stringify(value))

/**
 * Saves without an answer yet, by the record's id. On a poor line the user may leave the form and enter the same payment
 * again: if the first save arrived last, both would be booked.
 */
const underway = new Map<unknown, Promise<unknown>>()

/**
 * The values of a form for a new or an existing record. Colleagues may change the record while the form is open: before
 * saving it is loaded again, and only the user's changes are sent. If both have changed the same value the user
 * decides; if money has moved, he sees that first.
 */
export function useEdited<Values extends object, Record extends object, Unread extends keyof Values = never>(
  values: Values,
  {
    load,
    read,
    isTemplate = false,
    settled,
    cancelled,
    filled,
    labels: fieldLabels = {},
    beside,
  }: FormOptions<Values, Record, Unread>,
) {
  const page = usePage<{ id?: string; item?: { id?: string } }>()
  const { item, id = item?.id } = page.query
  const labels = labelsOf(fieldLabels)
  provide(rowLabels, labels)
  const entries = useEntries(() => [values, beside?.()])
  const isNew = !load || isTemplate
  if (isNew) followDay(values)
  let before: Partial<Values> = {}
  /** What was sent without getting an answer. */
  let unanswered: Partial<Values> = {}

  function fill(record: Record, merged?: Values) {
    const shown = read(record)
    before = copyOf(shown)
    const own = merged && { ...values }
    Object.assign(values, merged ?? shown)
    if (!merged) entries.settle()
    filled?.(record, own)
  }
  const closeWith = useClosing()
  let isOpened = false
  /** Set while a save looks for the changes of colleagues. A renewal of the page then leaves the form as it is. */
  let isMerging = false
  const { record, state, reload } = useRecord(load, {
    loaded(loaded) {
      if (isMerging) return
      fill(loaded)
      const reason = !isOpened && !isNew && cancelled?.(loaded)
      isOpened = true
      if (reason) void closeWith(reason === true ? '该单已取消，不能再修改' : reason)
    },
  })

  /** Names what the user has changed of the `fixed` values, which are restored; a collection has a notice of its own. */
  function restoredNotice(fixed: Partial<Values>, wanted: Fields, merged: Fields) {
    const lost = Object.keys(fixed).filter((key) => key !== 'collection' && !isUnchanged(wanted[key], merged[key]))
    const lines = describe(labels, lost, [wanted, merged, merged], restorations)
    return lines.length ? `以下内容已不能修改，已恢复原值：\n${lines.join('\n')}\n` : ''
  }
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
   * Loads the record again and adds the changes of colleagues to the form. Undefined if that fails or if the user has to
   * check the form: then nothing may be saved.
   */
  async function takeOverChanges(
    news?: SavingOptions<Record, unknown, unknown>['news'],
  ): Promise<{ changed: boolean } | undefined> {
    await underway.get(id)?.catch(() => undefined)
    const { code, data } = await load!()
    if (code !== 200 || !data) return
    const now = copyOf(read(data))
    // What the lost attempt has saved is the user's own change, not that of a colleague.
    for (const key of Object.keys(unanswered) as (keyof Values)[])
      if (isSame(now[key], unanswered[key])) before[key] = now[key]

    // What can't be changed any more is as the record has it: nothing is asked about it.
    const fixed = settled?.(data, values) ?? {}
    const entered = { ...values, ...fixed }
    const { merged: wanted, changedByOthers } = merge(values, before, now)
    const { merged, conflicts: conflicting } = merge(entered, before, now)
    const restored = restoredNotice(fixed, wanted as Fields, merged as Fields)

    // Money that others have collected is no conflict: it is added to what the user has entered.
    if (!('collection' in fixed) && !(await addPayments(merged, values, before, now))) return
    const others = conflicting.filter((key) => key !== 'collection')
    if (!(await decideConflicts(merged, others, entered, now))) return
    keepWallet(merged, values, now)
    const money = moneyNotice(merged, values, before, now)

    const previous = record.value!
    record.value = data
    fill(data, merged)
    const told = news?.(data, previous)
    if (!told && !restored && !money) return { changed: changedByOthers.length > 0 }
    // Who leaves the form now would see the old record below it, and be asked for money that has come in.
    refreshPages()
    if (money) dispatchRefreshEvent(['sale', 'reservation', 'sourcing'])
    await showTipConfirm(`${told ? `${told}\n` : ''}${restored}${money}请核对后再保存`)
  }

  /** Saves the form: see `useSave`. */
  function useSaving<Answer, Row = void>(
    { edit, add, check, news, ...options }: SavingOptions<Record, Answer, Row>,
    lock?: Lock,
  ) {
    async function sendChanges(row: Row): Promise<ApiResponse<Answer>> {
      isMerging = true
      const result = await takeOverChanges(news).finally(() => (isMerging = false))
      if (!result || (result.changed && check && !(await check(row)))) return notSent
      unanswered = copyOf(values)
      const answering = edit((sent) => sent as Merged<typeof sent>, record.value!, row)
      if (id) underway.set(id, answering)
      const answer = await answering.finally(() => underway.delete(id))
      unanswered = {}
      return answer
    }
    async function send(row: Row) {
      const answer = await (isNew ? add!(row) : sendChanges(row))
      if (answer.code === 200) entries.settle()
      return answer
    }
    return useSave({ ...options, check, send }, lock)
  }
  return { record, state, reload, useSaving }
}

/** `useEdited` and its saving in one, for forms that need them in the same place. */
export function useForm<
  Values extends object,
  Record extends object,
  Answer,
  Row = void,
  Unread extends keyof Values = never,
>(values: Values, options: FormOptions<Values, Record, Unread> & SavingOptions<Record, Answer, Row>) {
  const { useSaving, ...edited } = useEdited(values, options)
  return { ...edited, ...useSaving(options) }
}
