// The app itself, with a handle to open its pages, to tap on them, and to renew them, as after a change or a while in the
// pocket.
import '@/main'
import { GlobalEvents } from '@/configs/events'
import { LabelPrinterWeb } from '@/device/label-printer.web'
import { type PermissionCode, NO_RIGHT } from '@/models/rights'
import { refresh, refreshPages } from '@/services/changes'
import * as shell from '@/shell'
import { useUserStore } from '@/store/user'
import type { ToastOptions } from '@/utils/toast'
import { takeRead } from './edited'

declare global {
  const tap: (control: HTMLElement) => void
  const enter: (field: HTMLInputElement | HTMLTextAreaElement, text: string) => Promise<void>
  const settled: () => Promise<unknown>
  const isAsking: () => boolean
  const takeMessages: () => string[]
}
// The app loads these with the first picture and the first question, which would come up during the next tap.
import '@/pages/modal/confirm.vue'
import '@/utils/photo-viewer'

/** A tap so long ago that the shell takes the next one at once, which it would else ignore as the second of a double tap. */
function tap(control: HTMLElement) {
  const click = new MouseEvent('click', { bubbles: true, cancelable: true, composed: true })
  control.dispatchEvent(Object.defineProperty(click, 'timeStamp', { value: -Infinity }))
}

/** Enters a text and leaves the field, once the app has taken it over. */
async function enter(field: HTMLInputElement | HTMLTextAreaElement, text: string) {
  field.focus()
  Object.getOwnPropertyDescriptor(Object.getPrototypeOf(field), 'value')!.set!.call(field, text)
  field.dispatchEvent(new InputEvent('input', { bubbles: true }))
  await new Promise((done) => setTimeout(done))
  field.blur()
}

/** How many requests run. The test hears of them later, on a busy machine too late. */
let asking = 0
const { fetch } = window
window.fetch = async (...call) => {
  asking++
  const done = () => setTimeout(() => asking--) // the app has read the answer
  try {
    const answer = await fetch(...call)
    void answer.clone().arrayBuffer().then(done, done)
    return answer
  } catch (error) {
    done()
    throw error
  }
}

let messages: string[] = []
/** What the user was told since the last call: most messages are soon gone. */
function takeMessages() {
  const told = messages
  messages = []
  return told
}
const { emit } = shell.bus
shell.bus.emit = (name, ...payload) => {
  const { message, type } = (payload[0] ?? {}) as ToastOptions
  if (name === GlobalEvents.SHOW_TOAST && message && type !== 'loading') messages.push(message)
  return emit(name, ...payload)
}

const user = useUserStore()
const { hasPermission } = user
const asked = new Set<PermissionCode>()
/** Turns a right of the user round on this phone; the server goes on answering as before. */
function turnRight(turned?: PermissionCode) {
  user.hasPermission = (...codes) =>
    codes.every((code) => {
      asked.add(code)
      return hasPermission(code) !== (code === turned)
    })
}
/** The rights that the app has asked for since the last call. */
function askedRights() {
  const rights = [...asked]
  asked.clear()
  return rights
}

/** Waits until no page opens or closes any more: the shell does one after the other. */
const nowhere = { route: {} } as shell.Page
const settled = () => shell.closePage(nowhere)

Object.assign(window, {
  shell,
  refresh,
  refreshPages,
  tap,
  enter,
  settled,
  isAsking: () => asking > 0,
  takeMessages,
  takeRefusal: () => takeMessages().includes(NO_RIGHT),
  turnRight,
  askedRights,
  takeRead,
  LabelPrinterWeb,
})
