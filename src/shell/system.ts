import { reactive, shallowReactive } from 'vue'

/** The shell's own dialogs and messages, above all pages. Pages use `utils/dialogs` and `utils/toast` instead. */
interface ModalOptions {
  title?: string
  content: string
  showCancel?: boolean
  confirmText?: string
  cancelText?: string
}
interface SheetOptions {
  title?: string
  items: string[]
  /** What closes the menu without a choice. */
  cancelText?: string
}
type Layer =
  | { id: number; kind: 'modal'; options: ModalOptions; answer: (confirmed: boolean) => void }
  | { id: number; kind: 'sheet'; options: SheetOptions; answer: (index?: number) => void }

export const system = reactive<{ toast: string; loading?: string }>({ toast: '' })
export const layers = shallowReactive<Layer[]>([])

/** Whether one of the shell's dialogs is open. */
export const isAsking = () => layers.length > 0
/** The same of its dialogs and messages. */
export const hasSystemLayer = () => isAsking() || !!system.toast || system.loading !== undefined

let nextId = 1
function ask<T>(make: (id: number, answer: (value: T) => void) => Layer): Promise<T> {
  return new Promise((resolve) => {
    const layer = make(nextId++, (value) => {
      layers.splice(layers.indexOf(layer), 1)
      resolve(value)
    })
    layers.push(layer)
  })
}

/** Resolves with true for the confirm button, otherwise with false. */
export const showModal = (options: ModalOptions) =>
  ask<boolean>((id, answer) => ({ id, kind: 'modal', options, answer }))
/** Resolves with the index of the chosen item; undefined if the user closes the menu. */
export const showActionSheet = (options: SheetOptions) =>
  ask<number | undefined>((id, answer) => ({ id, kind: 'sheet', options, answer }))

/** Closes the top dialog for the back key; true if something was open. */
export function dismissLayer(): boolean {
  const layer = layers.at(-1)
  if (layer?.kind === 'modal') layer.answer(false)
  else layer?.answer()
  return !!layer || system.loading !== undefined
}

let toastTimer: ReturnType<typeof setTimeout>
export function showSystemToast(text: string, duration = 1500) {
  clearTimeout(toastTimer)
  system.toast = text
  toastTimer = setTimeout(() => (system.toast = ''), duration)
}

/** Blocks the app until `hideLoadingBox`. */
export const showLoadingBox = (text = '') => void (system.loading = text)
export const hideLoadingBox = () => void (system.loading = undefined)
/** Ends it for a page that shows its text instead; undefined if there is none. */
export function takeLoadingBox() {
  const text = system.loading
  hideLoadingBox()
  return text
}
