import { bus, getUniquePickEvent, openForAnswer, openPage } from '@/shell'
import { hideToast } from './toast'

export interface ConfirmOptions {
  message?: string
  title?: string
  showCancel?: boolean
  confirmText?: string
  cancelText?: string
  /** How many pages the answer closes, the dialog included. */
  delta?: number
  /** False: the dialog stays open after "confirm". */
  autoClose?: boolean
  confirmColor?: string
  /** Deletes, voids or blocks something: the word that confirms is red. */
  destructive?: boolean
}

/**
 * Asks a question above all pages. With `tellDismissal`, closing it by the back key or a tap beside it answers
 * "dismiss" instead of "cancel".
 */
export function confirm(options: ConfirmOptions & { tellDismissal: true }): Promise<'confirm' | 'cancel' | 'dismiss'>
export function confirm(options: ConfirmOptions): Promise<'confirm' | 'cancel'>
export async function confirm({ tellDismissal, ...options }: ConfirmOptions & { tellDismissal?: boolean }) {
  const answer = await openForAnswer('pages/modal/confirm', options)
  return answer ?? (tellDismissal ? 'dismiss' : 'cancel')
}

/** A notice with one button. It ends a loading message, which would take its taps. */
export function showTipConfirm(message: string, title = '提示') {
  hideToast()
  return confirm({ message, title, showCancel: false, confirmText: '知道了' })
}

/**
 * Asks whose changes to keep if a colleague has changed the same values. Undefined if the user closes the question:
 * then nothing may be saved.
 */
export async function askWhose(lines: string[], title = '内容已被修改'): Promise<'mine' | 'theirs' | undefined> {
  const answer = await confirm({
    title,
    message: lines.join('\n'),
    cancelText: '保留对方的',
    confirmText: '以我的为准',
    tellDismissal: true,
  })
  if (answer === 'dismiss') return
  return answer === 'confirm' ? 'mine' : 'theirs'
}

export const GlobalModalTypes = { LOG_OUT: 1, CONFIRM: 2 }
export const openGlobalModal = (type: number) => openPage('pages/modal/modal', { type })

export const GlobalDrawerTypes = {
  CHANGE_PASSWORD: 1,
  CHANGE_MOBILE: 2,
  SETTING_ACCOUNT: 3,
  GOOD_IN: 4,
  FIND_GOODS_IN: 5,
}
export interface DrawerResult<Result = unknown> {
  type: 'confirm' | 'cancel'
  result?: Result
  close: () => void
}

/**
 * Opens a drawer and passes its answers to `answered`. The drawer stays open until `close` is called, so that the user
 * can correct what the server refuses.
 */
export async function openGlobalDrawer<Result>(type: number, answered: (answer: DrawerResult<Result>) => void) {
  const eventName = getUniquePickEvent()
  const stop = bus.on(eventName, (answer?: Partial<DrawerResult<Result>>) => {
    if (!answer) return stop()
    const { close } = answer
    if (!close) return
    answered({ ...(answer as DrawerResult<Result>), close: () => (close(), stop()) })
  })
  const query = { type, eventName }
  const page = await openPage('pages/drawer/drawer', query)
  // The drawer couldn't be opened, or a double tap had already opened it.
  if (page?.query.eventName !== eventName) stop()
}

export interface Description {
  title?: string
  descriptions?: { id: unknown; name: string; children?: { id?: unknown; name: string }[] }[]
  imgUrl?: string
}
export const openDescription = (description: Description) => openPage('pages/modal/description-tip-modal', description)
