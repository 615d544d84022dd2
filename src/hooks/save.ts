import { type Ref, onBeforeUnmount, ref } from 'vue'
import { type Page, closePage, hasLeft, topPage, usePage } from '@/shell'
import { session } from '@/utils/request/session'
import type { ApiResponse } from '@/utils/request/types'
import { type ConfirmOptions, confirm } from '@/utils/dialogs'
import { hideToast, showToast } from '@/utils/toast'
import { isToldSince } from '@/utils/told'
import { leaveDone, successOf } from './success'

/** In ms: how long the success message can be read before the page closes. */
const LEAVE_AFTER = Number(import.meta.env.VITE_LEAVE_AFTER ?? 1200)

const LOADING = '加载中'

export interface SaveOptions<Answer, Row> {
  /** If it answers false nothing is sent: a value is wrong or missing. */
  check?: (row: Row) => boolean | Promise<boolean>
  /**
   * The question before anything is sent. In lists it names the row: after a lost answer they load again, so that another
   * row may lie where the user tries once more.
   */
  question?: ConfirmOptions | ((row: Row) => ConfirmOptions)
  /** Gets the argument of `save`, such as the tapped row. */
  send: (row: Row) => Promise<ApiResponse<Answer>>
  loadingText?: string
  successText?: string
  /** Called after a success; the message isn't shown then, and the page doesn't close by itself. */
  done?: (answer: Answer | null, row: Row) => unknown
  /** The page stays open after a success. */
  stays?: boolean
  /** How many pages close after a success, beginning with this one. */
  closes?: number
}

/**
 * Takes a step for the user, who is told if it breaks off, whatever was thrown, unless he has been told why, or is being
 * signed out. Answers what the step does, or undefined.
 */
export async function neverSilent<Result>(step: () => Promise<Result>): Promise<Result | undefined> {
  const [begun, number] = [performance.now(), session.number()]
  try {
    return await step()
  } catch (error) {
    console.error(error)
    hideToast()
    if (!isToldSince(begun) && number === session.number()) showToast({ message: '操作未完成，请重试' })
  }
}

/** Not a computed value, which can't be set: a second tap would send again. */
export type Lock = Ref<boolean> & { effect?: never }

/**
 * Saves, deletes or books, once: from the first tap until the page has closed nothing more is sent, unless it fails.
 * Actions with the same `lock` exclude each other.
 */
export function useSave<Answer, Row = void>(options: SaveOptions<Answer, Row>, lock: Lock = ref(false)) {
  const page = usePage()
  let timer: ReturnType<typeof setTimeout>
  onBeforeUnmount(() => clearTimeout(timer))

  /** Answers nothing if a value is wrong or missing, or the user doesn't agree. */
  async function submit(row: Row, form: Pick<Page, 'saving'>) {
    const { check, question, loadingText = LOADING, send } = options
    if (check) form.saving = LOADING
    if (check && !(await check(row))) return
    const asked = typeof question === 'function' ? question(row) : question
    if (asked && (await confirm(asked)) !== 'confirm') return
    form.saving = loadingText
    return send(row)
  }

  async function run(row: Row): Promise<boolean> {
    const form = hasLeft(page) ? page : topPage()! // it may be a drawer above the page
    const answer = await submit(row, form).finally(() => (form.saving = undefined))
    if (answer?.code !== 200) return false
    if (!options.stays) page.done = true
    if (options.done)
      try {
        await options.done(answer.data, row)
        return !options.stays
      } catch (error) {
        if (options.stays) throw error
        console.error(error) // it is saved: who heard of a failure would enter the same again
      }
    showToast({ type: 'success', message: successOf(page, options.successText) })
    if (options.stays) return false
    timer = setTimeout(() => leaveDone(page, () => void closePage(page, options.closes)), LEAVE_AFTER)
    return true
  }

  async function save(...[row]: Row extends void ? [] : [row: Row]) {
    if (lock.value) return
    lock.value = true
    ;(document.activeElement as HTMLElement | null)?.blur() // what is typed now wouldn't be saved
    lock.value = !!(await neverSilent(() => run(row as Row)))
  }
  return { busy: lock, save }
}
