import { StorageTypes } from '@/configs/storage-keys'
import { isOffline } from '@/device/network'
import { storage } from '@/device/storage'
import { type Page, hasLeft, openPages, showActionSheet } from '@/shell'
import { toServerTime } from '@/utils/clock'
import { dayOf, parts, readTime, timeOf, today } from '@/utils/day'
import { confirm, showTipConfirm } from '@/utils/dialogs'
import { isSame } from '@/utils/merge'
import { quietly, unlessLost } from '@/utils/request/request'
import { session } from '@/utils/request/session'
import { NotAdmitted } from '@/utils/request/token'
import { RequestFailure } from '@/utils/request/transport'
import { type ApiResponse, notSent } from '@/utils/request/types'
import { showToast } from '@/utils/toast'
import { type RefreshKey, changes } from './changes'
import { keepMade } from './made-here'

// A request without an answer may have succeeded. So the app looks whether the new record is there; where it can't find out,
// the user looks. Nothing is sent again before.

/** A record with the same content as one that was sent. */
export interface Alike<Answer = unknown> {
  /** What the server would have answered. */
  answer?: Answer
  /** Who has made it, and when, as far as the server says: others may be like it, such as lunches. */
  maker?: string
  time?: string
}
interface Unique<Sent, Answer> {
  /** What the user calls such a record. */
  what: string
  /** Opens the page on which he sees whether one is there. */
  look: (sent: Sent) => unknown
  /** Finds the latest ones with the same content, from a moment on. Without it he always looks himself. */
  alike?: (sent: Sent, since: number) => Promise<Alike<Answer>[]>
}
/** Stands for the records that a user may not see: the new one can be among them. */
export const unseen: Alike<never> = {}
/** What the server answers to such a search, without a word to the user. */
export async function search<Answer>(load: () => Promise<ApiResponse<Answer>>) {
  const { code, data, msg } = await quietly(load)
  if (!data) throw new RequestFailure(code, msg)
  return data
}
/** The entry of a record's history that says how it was made. Servers answer them in any order. */
export const firstOf = <Entry extends { operateTime: string }>(history: Entry[] = []) =>
  history.toSorted((one, other) => readTime(one.operateTime)! - readTime(other.operateTime)!)[0]

/** A record that was sent, as long as nobody knows whether it is there. */
interface Attempt<Sent = unknown> {
  /** By the phone's clock. */
  time: number
  sent: Sent
}
/** The server's answer, or "missing" if the record isn't there. Undefined as long as nobody knows. */
type Fate<Answer> = ApiResponse<Answer> | 'missing' | undefined

/** The phone remembers the latest attempt at each kind of record, because the app may be closed meanwhile. */
const KEY = StorageTypes.VNX_ATTEMPTS
type Attempts = Record<string, Attempt | undefined>
/** Older builds of the app have stored a list. */
const readable = (stored?: Attempts) => (Array.isArray(stored) ? {} : stored)
const note = (kind: string, attempt: Attempt) =>
  storage.updateStorage<Attempts>(KEY, (stored) => ({ ...readable(stored), [kind]: attempt })).catch(console.error)
/** Forgets an attempt, but no later one. */
const forget = (kind: string, { time }: Attempt) =>
  storage
    .updateStorage<Attempts>(KEY, (stored = {}) =>
      stored[kind]?.time === time ? { ...stored, [kind]: undefined } : stored,
    )
    .catch(console.error)
const noted = async (kind: string) =>
  readable((await storage.getStorage<Attempts>(KEY).catch(console.error)) ?? {})?.[kind]

const formOnTop = () => openPages().findLast(({ route }) => !route.transparent)!
/** What forms have sent: each knows its own attempt, whatever others find out. */
const ofForms = new WeakMap<Page, Attempt & { key: string }>()
/** Whether a form has sent something of which nobody knows whether it is there. It may be what the form's goods are held by. */
export const isUnanswered = (form = formOnTop()) => ofForms.has(form)
type Earlier<Sent, Answer> = Attempt<Sent> & { outcome?: Promise<Fate<Answer>> }
/** What is being sent: who has left a slow form may enter the same again. */
const underway = new Map<string, Attempt & { outcome: Promise<Fate<unknown>> }>()

/** The earliest and the latest moment that a time means: some servers answer none, or leave out the seconds or the hour. */
function momentsOf(time = '') {
  const moment = readTime(time)
  if (moment === undefined) return [-Infinity, Infinity] as const
  return [moment, moment + (/:\d\d:\d\d/.test(time) ? 0 : time.includes(':') ? 59_999 : 86_399_999)] as const
}
/** In ms: clocks differ by seconds. */
const SLACK = 3000
const DOUBTFUL = 15_000
const answerOf = <Answer>(data: Answer | null = null): ApiResponse<Answer> => ({ code: 200, msg: '', data })
/** Looks for a record with the same content that this user has made since. */
async function find<Sent, Answer>(
  { alike }: Unique<Sent, Answer>,
  { time, sent }: Attempt<Sent>,
): Promise<Fate<Answer>> {
  const found = await alike?.(sent, toServerTime(time) - DOUBTFUL)
  if (!found) return
  const since = toServerTime(time) // the answer has told the server's clock anew
  const recent = found.filter((record) => momentsOf(record.time)[1] > since - DOUBTFUL)
  const isOwn = ({ maker = session.userName(), time }: Alike) =>
    maker === session.userName() && momentsOf(time)[0] > since - SLACK
  const own = recent.find(isOwn)
  if (own) return answerOf(own.answer)
  return recent.length ? undefined : 'missing' // only the user can tell his own from an older one, or a colleague's
}

const after = (time: number) => new Promise<undefined>((resolve) => setTimeout(resolve, time))
/** In ms. */
const LATE = 10_000
const GIVEN_UP = 15_000
const look = <Sent, Answer>(kind: Unique<Sent, Answer>, attempt: Attempt<Sent>) =>
  Promise.race([find(kind, attempt).catch((error) => void console.error(error)), after(LATE)])

/** Sends a record. If the answer is late or gets lost, the app looks whether the record is there. */
async function outcomeOf<Sent, Answer>(
  kind: Unique<Sent, Answer>,
  attempt: Attempt<Sent>,
  form: Page,
  send: () => Promise<ApiResponse<Answer>>,
): Promise<Fate<Answer>> {
  const passed = () => Date.now() - attempt.time
  const wasOffline = isOffline()
  let isLost = false
  const answering = unlessLost(send).catch((error) => {
    if (!(error instanceof RequestFailure)) throw error
    isLost = true
    if (!wasOffline || passed() > 1000) return
    showToast({ message: error.advice })
    return kind.alike ? 'missing' : notSent // phones are sometimes wrong about that
  })
  const orAnswer = (step: Promise<Fate<Answer>>) => (isLost ? step : Promise.race([answering, step]))

  for (let pause = LATE; ; pause = 2000) {
    const answer = await orAnswer(after(pause))
    if (answer) return answer
    const wasLost = isLost
    const fate = await orAnswer(look(kind, attempt))
    if (typeof fate === 'object') return fate
    if (!wasLost || (kind.alike && passed() < GIVEN_UP)) continue
    if (fate && hasLeft(form)) void tellMissing(kind, attempt)
    else if (fate) showToast({ message: `没有查到${kind.what}，请重试` })
    return fate
  }
}

/** An attempt as the user knows it, such as "14:05提交的收支". */
function named({ what }: { what: string }, { time }: Attempt) {
  const moment = toServerTime(time)
  const [, month, day] = parts(dayOf(moment))
  return `${dayOf(moment) === today() ? '' : `${month}月${day}日`}${timeOf(moment).slice(11, 16)}提交的${what}`
}
/** Tells who has left its form that a record is missing. */
const tellMissing = (kind: { what: string }, attempt: Attempt) =>
  showTipConfirm(`没有查到${named(kind, attempt)}，如需保存请重新填写`)
/** Ends once the user sees a page again. */
const seen = ({ shown, hooks }: Page) =>
  new Promise<void>((resolve) => {
    const back = () => (hooks.show.delete(back), resolve())
    if (shown) resolve()
    else hooks.show.add(back)
  })

/** What has become of a record, as the user says after a look. Undefined if he can't say either. */
async function lookedUp<Sent, Answer>(
  kind: Unique<Sent, Answer>,
  attempt: Attempt<Sent>,
  form: Page,
  isOwn = true,
): Promise<Fate<Answer>> {
  if (!openPages().includes(form)) {
    showToast({ message: `${kind.what}没有收到结果，可能已经保存，请核对` })
    return
  }
  const question = {
    title: '没有收到结果',
    message: `${named(kind, attempt)}可能已经保存。请先核对，避免重复。`,
    cancelText: '稍后',
    confirmText: '去核对',
  }
  if ((await confirm(question)) !== 'confirm') return
  await kind.look(attempt.sent)
  await seen(form)

  const found = await look(kind, attempt) // the line may be there again
  if (typeof found === 'object') return found
  const title = `${named(kind, attempt)}已在列表中吗？`
  const items = [isOwn ? '没有，提交' : '没有', '已在列表中']
  const answer = await showActionSheet({ title, items, cancelText: '暂时无法确认' })
  if (answer === undefined) return
  const present = await look(kind, attempt)
  if (typeof present === 'object') return present
  return answer ? answerOf() : 'missing' // he may have corrected it there, so that it isn't like the sent one any more
}

/**
 * Tells who has found his record himself to pick it: the page below waits for it, but nothing more is known. `what` is what
 * he calls it.
 */
export const tellToPick = (what: string) => showTipConfirm(`请返回后从现有${what}中选择，不要重复新增`, `${what}已保存`)

/** Whether the user wants another record beside one that he has saved. */
async function wantsAnother(kind: { what: string }, attempt: Attempt) {
  const question = {
    title: `上一笔${kind.what}`,
    message: `${named(kind, attempt)}已保存，如需更正请修改原记录。是否再新增一笔？`,
    cancelText: '不新增',
    confirmText: '再新增一笔',
  }
  return (await confirm(question)) === 'confirm'
}

/** Brings up to date what a form sends, such as a deposit. Answers nothing if the user has to look at it first. */
type Renew<Sent> = () => Promise<Sent | undefined>

/** Sends a new record, and no second one as long as nobody knows whether the first is there. */
async function sendOnce<Sent, Answer>(
  kind: Unique<Sent, Answer>,
  entered: Sent,
  renew: Renew<Sent>,
  send: (sent: Sent) => Promise<ApiResponse<Answer>>,
): Promise<ApiResponse<Answer>> {
  const form = formOnTop()
  const key = `${session.ids().userId} ${kind.what}`
  async function settle(attempt: Attempt, answer: ApiResponse<Answer>) {
    ofForms.delete(form)
    await forget(key, attempt)
    if (answer.code === 200) keepMade(answer.data)
    return answer
  }

  const own = ofForms.get(form)
  const isOwn = own?.key === key && !underway.has(key)
  const earlier = (isOwn ? own : (underway.get(key) ?? (await noted(key)))) as Earlier<Sent, Answer> | undefined
  if (earlier) {
    const known = await (earlier.outcome?.catch(() => undefined) ?? look(kind, earlier))
    const fate = known ?? (await lookedUp(kind, earlier, form, isOwn))
    if (!fate) return notSent
    await forget(key, earlier) // he hears of it now
    if (fate !== 'missing' && fate.code === 200) {
      if (isOwn && isSame(earlier.sent, entered)) return settle(earlier, fate)
      ofForms.set(form, { ...earlier, key })
      if (!(await wantsAnother(kind, earlier))) return notSent
    } else if (!isOwn && !earlier.outcome) await tellMissing(kind, earlier)
    ofForms.delete(form)
  }

  const sent = await renew() // only now: what has changed may have been the form's own work
  if (!sent) return notSent
  const attempt = { key, time: Date.now(), sent }
  ofForms.set(form, attempt)
  await note(key, attempt)
  const outcome = outcomeOf(kind, attempt, form, () => send(sent))
  underway.set(key, { ...attempt, outcome })
  const known = await outcome
    .catch(async (error) => {
      if (error instanceof NotAdmitted) await settle(attempt, notSent)
      throw error
    })
    .finally(() => underway.delete(key))
  const fate = known ?? (await lookedUp(kind, attempt, form))
  if (typeof fate === 'object') return settle(attempt, fate)
  if (fate) await forget(key, attempt) // he has been told, but his form still knows it
  if (!fate || known) return notSent
  ofForms.delete(form)
  return sendOnce(kind, sent, renew, send) // he has looked
}

/**
 * An operation that makes a record which costs money, goods or customers if it exists twice, such as a sale. For all others,
 * such as tags, `changes` is enough.
 */
export function creates<Key extends RefreshKey, Sent, Answer>(
  key: Key,
  operation: (sent: Sent) => Promise<ApiResponse<Answer>>,
  kind: Unique<Sent, Answer>,
) {
  const create = changes(key, ({ sent, renew }: { sent: Sent; renew: Renew<Sent> }) =>
    sendOnce(kind, sent, renew, operation),
  )
  return (sent: Sent, renew: Renew<Sent> = async () => sent) => create({ sent, renew })
}
