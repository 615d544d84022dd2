import { onBeforeUnmount, ref } from 'vue'
import { closePage, usePage } from '@/shell'
import type { ApiResponse } from '@/utils/request/types'
import { type ConfirmOptions, confirm } from '@/utils/dialogs'
import { hideToast, showToast } from '@/utils/toast'
import { leaveDone } from './success'

/** As long as the message of success can be read, in milliseconds. */
const LEAVE_AFTER = Number(import.meta.env.VITE_LEAVE_AFTER ?? 1200)

export interface SaveOptions<Answer, Row> {
  /** False keeps everything as it is: something is wrong or missing. */
  check?: (row: Row) => boolean | Promise<boolean>
  /** Asked before anything is sent. */
  question?: ConfirmOptions
  /** Hears what `save` was called with, such as the row that was tapped. */
  send: (row: Row) => Promise<ApiResponse<Answer>>
  loadingText?: string
  successText?: string
  /** Runs after a success, in place of the message and of leaving the page. */
  done?: (answer: Answer | null, row: Row) => unknown
  /** The page stays open and can do the same again. */
  stays?: boolean
  /** How many pages close after a success, this one and those below it. */
  closes?: number
}

/**
 * Saves, deletes or books, once: from the first tap until the page has closed nothing more is sent; only a
 * failure unlocks it. All actions of a page that use one `lock` exclude each other.
 */
export function useSave<Answer, Row = void>(options: SaveOptions<Answer, Row>, lock = ref(false)) {
  const page = usePage()
  let timer: ReturnType<typeof setTimeout>
  onBeforeUnmount(() => clearTimeout(timer))

  async function run(row: Row): Promise<boolean> {
    if (options.check && !(await options.check(row))) return false
    if (options.question && (await confirm(options.question)) !== 'confirm') return false
    showToast({ type: 'loading', message: options.loadingText ?? '加载中' })
    const { code, data } = await options.send(row).finally(hideToast)
    if (code !== 200) return false
    if (options.done) {
      await options.done(data, row)
      return !options.stays
    }
    showToast({ type: 'success', message: options.successText ?? '操作成功' })
    if (options.stays) return false
    timer = setTimeout(() => leaveDone(page, () => void closePage(page, options.closes)), LEAVE_AFTER)
    return true
  }

  async function save(...[row]: Row extends void ? [] : [row: Row]) {
    if (lock.value) return
    lock.value = true
    try {
      lock.value = await run(row as Row)
    } catch (error) {
      console.error(error)
      lock.value = false
    }
  }
  return { busy: lock, save }
}
