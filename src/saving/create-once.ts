import { NetworkType, getNetworkType } from '@/device/network'
import { heldNames, holdWhile, isSeen, onceSeen, oneTabAtATime } from '@/device/tabs'
import { isSameId } from '@/models/source-item'
import { type Once, once } from '@/services/changes'
import { openPages } from '@/shell'
import { lastAnswered } from '@/utils/clock'
import { readTime, timeOf } from '@/utils/day'
import { confirm, showTipConfirm } from '@/utils/dialogs'
import { beforeSaving, quietly, unlessLost } from '@/utils/request/request'
import { session } from '@/utils/request/session'
import { RequestFailure } from '@/utils/request/transport'
import { type ApiResponse, notSent } from '@/utils/request/types'
import { hideToast, showToast } from '@/utils/toast'
import { toldOfForm } from '@/utils/told'
import { type Attempt, openAttempts, remember, settle, withoutDoubles } from './attempts'
import { isMadeByOther, keepMade } from './made-records'
import { type Origin, isMadeSince, isOwn } from './origin'

/** Answers the data of an operation, or throws. The user isn't told of a failure: he hasn't asked for it. */
export type Ask = <Data>(load: () => Promise<ApiResponse<Data>>) => Promise<Data>
const ask: Ask = async (load) => {
  const { code, data } = await quietly(load)
  if (code !== 200 || data === null) throw new Error(`The search for a new record was refused: ${code}`)
  return data
}

/** A record that may be the one that was sent. */
interface Candidate<Answer> extends Origin {
  /** Stands for the lost answer. */
  found: Answer
  /** What has become of it since, such as "后改为¥600". */
  news?: string
  /** It is of no use any more, such as a cancelled order. */
  isOver?: boolean
}
/** Whether a record may be the new one: it wasn't there before, and no colleague has made it. */
export type IsNew = (record: { id: string; creator?: string }) => boolean

interface CreateOnceOptions<Form, Answer> {
  /** The kind of record, such as "gift", under which the phone remembers the attempts. */
  kind: string
  /** Names what was sent as the user knows it, such as "收支（¥12，顺丰）". A found record may tell more, such as its number. */
  tell: (sent: Form, found?: Answer | null) => string
  send: (form: Once<Form>) => Promise<ApiResponse<Answer>>
  /**
   * Looks on the server for records that are like the one that was sent at `since`: the first one that is new counts. Null if
   * this user may not search. It also runs right before a record is sent, to see which ones are there already: so it asks
   * `isNew` before it loads more of a record.
   */
  find: (form: Form, ask: Ask, since: number, isNew: IsNew) => AsyncIterable<Candidate<NoInfer<Answer>> | null>
  /** The id in an answer, by which lists know what is new. */
  idOf?: (answer: Answer) => string
  /** What a record belongs to, such as its customer. The user isn't asked about what he has sent for another one. */
  owner?: keyof Form & `${string}Id`
}

/** What has become of an attempt, as far as the app can find out. */
type Fate<Made> =
  /** "alike": it may also be an older one, or somebody has changed it since. */
  | { is: 'found' | 'alike'; made: Made }
  /** "hidden": this user may not look. */
  | { is: 'missing' | 'hidden' | 'unreached'; made?: undefined }

/** A form that the user saves. */
interface Filled<Form> {
  form: Form
  page?: object
  /** With passwords, which aren't kept on the phone. */
  text: string
  /** Whether an earlier attempt has come from it, or had the same content. */
  isSame: (attempt: Attempt) => boolean
}
/** One that was sent. */
interface Sent {
  page?: object
  text: string
  /** Until the app has stopped to wait for an answer, which may still come. */
  waiting?: Promise<unknown>
  /** What the user knows of it. */
  told?: 'saved' | 'missing'
}
/** The forms of attempts, as long as the app runs. */
const forms = new WeakMap<Attempt, Sent>()

/** A form without the values whose names match. */
const without = (names: RegExp, form: unknown) =>
  JSON.stringify(form, (key, value: unknown) => (names.test(key) ? undefined : value))
const withoutSecrets = (form: object) => without(/pwd|password/i, form)
/** Who enters the same once more has to upload its photos again, so that they have other names. */
const withoutPhotos = (sent: string) => without(/img|image/i, JSON.parse(sent || 'null'))
const isOpen = (page?: object) => openPages().some((open) => open === page)
/** No answer, or one from a gateway whose server is away for a moment. */
const isPassing = ({ statusCode }: RequestFailure) => statusCode < 0 || statusCode > 500
const isOffline = () => getNetworkType() === NetworkType.none
/** Where the user is, once he looks at his phone, and as long as it takes to read. */
const tellUser = (message: string) => onceSeen(() => showToast({ message, duration: 4000 }))

/** In ms: how long a new record waits for what is like it already. */
const BEFOREHAND = 2000
/** In ms: when the app looks whether a record is there whose answer takes long. After three times the user may go on. */
const SLOW = 10_000
/** In ms: how long it looks for what a request without an answer has made, and how often. */
const PATIENCE = 6000
const LOOK_AGAIN = 1500
const pass = (time: number) => new Promise<undefined>((done) => setTimeout(done, time))

/**
 * Makes a record that must not exist twice. If its answer gets lost or takes long, the app looks whether the server has the
 * record, and tells the user. What was there right before it was sent isn't the new one. What the app can't find out stays
 * on the phone, also over a restart, and is settled before anything else of this kind is sent.
 */
export function createOnce<Form extends object, Answer>({
  kind,
  tell,
  send,
  find,
  idOf,
  owner,
}: CreateOnceOptions<Form, Answer>) {
  type Made = Candidate<Answer>
  /** Reads what was sent. An older build of the app may have had another form. */
  function read<Result>(how: () => Result, otherwise: Result) {
    try {
      return how()
    } catch {
      return otherwise
    }
  }
  const toldOf = (sent: string, found?: Answer | null) => read(() => tell(JSON.parse(sent) as Form, found), '内容')
  const isOfOther = ({ sent }: Attempt, form: Form) =>
    !!owner && read(() => !isSameId((JSON.parse(sent) as Form)[owner], form[owner]), false)
  const isStillOpen = async ({ id }: Attempt) => (await openAttempts(kind)).some((one) => one.id === id)

  /** `renewed` brings the form up to date once nothing is open any more, such as a deposit that the lost order has used. */
  async function create(form: Form, renewed = async (): Promise<Form | undefined> => form) {
    const [number, sent] = [session.number(), withoutSecrets(form)]
    const page = openPages().findLast(({ route }) => !route.transparent)
    const isSame = (attempt: Attempt) =>
      (!!page && forms.get(attempt)?.page === page) ||
      read(() => withoutPhotos(attempt.sent) === withoutPhotos(sent), false)
    const filled = { form, page, text: JSON.stringify(form), isSame }
    // He may have left the form because it took long, and enter the same again.
    const same = (await openBefore(filled)).filter(isSame)
    await Promise.allSettled(same.map((attempt) => forms.get(attempt)?.waiting))
    // What another tab is about to send isn't there yet, and would count as missing.
    const answer = await oneTabAtATime(kind, async () => {
      if (number !== session.number()) return notSent // the next user would make the record, in his own shop
      return (await settleOpen(same, filled)) ?? sendNew(form, renewed, page)
    })
    const hasLeft = !isOpen(page)
    if (answer.code === 200 && (hasLeft || !isSeen())) {
      if (page && hasLeft) toldOfForm.add(page)
      tellUser(`${toldOf(sent, answer.data)}已保存`)
    }
    return answer
  }

  /** The attempts that are settled first. Another form that is still open finds it out itself. */
  async function openBefore({ form, page }: Filled<Form>) {
    const isKnown = ({ page: other, told }: Partial<Sent> = {}) => other !== page && (told === 'saved' || isOpen(other))
    return (await openAttempts(kind)).filter((attempt) => !isOfOther(attempt, form) && !isKnown(forms.get(attempt)))
  }
  /** Finds out what has become of earlier attempts. Answers `notSent` if nothing else may be sent yet. */
  async function settleOpen(waited: Attempt[], filled: Filled<Form>) {
    for (const attempt of withoutDoubles([...waited, ...(await openBefore(filled))])) {
      const isSame = filled.isSame(attempt)
      const isUnderWay = (await heldNames()).includes(attempt.id)
      if (isUnderWay && !isSame) continue
      const fate = await look(attempt)
      // Its answer may have come meanwhile. The same content is asked about all the same.
      if (!isSame && !(await isStillOpen(attempt))) continue
      if (fate.is === 'unreached' || (isUnderWay && !fate.made)) {
        tellUser(`网络不佳，尚不知道${toldOf(attempt.sent)}是否已保存，本次没有提交`)
        return notSent
      }
      if (fate.is === 'missing') {
        await settle(attempt)
        if (isSame || forms.get(attempt)?.told === 'missing') continue
        // He has left its form without knowing, and would never hear of it.
        await showTipConfirm(`上次提交的${toldOf(attempt.sent)}没有保存，如仍需要，请重新录入`)
        showToast({ type: 'loading', message: '加载中' })
        continue
      }
      const answer = await settleEarlier(attempt, fate, filled)
      if (answer) return answer
    }
  }

  /** Answers the record of an earlier attempt if the user means that, `notSent` if he goes back, and otherwise nothing. */
  async function settleEarlier(attempt: Attempt, { is, made }: Fate<Made>, { form, page, text }: Filled<Form>) {
    const before = forms.get(attempt)
    const known = page && before?.page === page ? before.text : attempt.sent
    const isMeant = is === 'found' && text === known && page === before?.page
    if (!isMeant && !isOpen(page)) {
      // He has left the form, and would answer the question for the one that he is in now.
      tellUser(`${toldOf(withoutSecrets(form))}没有提交，请重试`)
      return notSent
    }
    const choice = isMeant ? 'this' : await askAbout(attempt, made)
    if (!choice) return notSent
    await settle(attempt)
    if (!made) return
    const answer = accept(made, attempt)
    if (choice === 'other') return
    if (text !== known) {
      const told = toldOf(attempt.sent, made.found)
      await showTipConfirm(`${told}上次已经保存，本次提交中不同的内容（包括重传的图片、新密码）没有保存，请核对`)
      if (page) toldOfForm.add(page) // "操作成功" would deny it
    }
    return send(once(form, async () => answer)) // nothing is sent, but whatever shows the record loads again
  }
  /** Asks whether the user means the record of an earlier attempt, or another one. Nothing if he goes back. */
  async function askAbout(attempt: Attempt, made?: Made): Promise<'this' | 'other' | undefined> {
    hideToast()
    const isUsable = !!made && !made.isOver
    const moment = (made?.time?.includes(':') && readTime(made.time)) || attempt.time
    const saved = `已于${timeOf(moment).slice(5, 16)}保存`
    const fate = made ? [saved, made.news].filter(Boolean).join('，') : '没有收到结果，可能已经保存'
    const question = isUsable ? '本次提交的就是这条记录吗？' : '请先核对，避免重复。是否仍要提交？'
    const answer = await confirm({
      title: '请确认是否重复',
      message: `上次提交的${toldOf(attempt.sent, made?.found)}${fate}，${question}`,
      ...(isUsable ? { cancelText: '不是，继续保存', confirmText: '就是这条' } : { confirmText: '仍要提交' }),
      tellDismissal: true,
    })
    if (answer === 'dismiss' || (answer === 'cancel' && !isUsable)) return
    showToast({ type: 'loading', message: '加载中' })
    return answer === 'confirm' && isUsable ? 'this' : 'other'
  }

  /** Sends a form, and finds out what has become of it if there is no answer. */
  async function sendNew(entered: Form, renewed: () => Promise<Form | undefined>, page?: object) {
    const [number, since] = [session.number(), lastAnswered()]
    const looking = presentLike(entered, since) // the form is brought up to date meanwhile
    const form = await beforeSaving(renewed)
    if (!form) return notSent
    return send(
      once(form, async (sendIt: () => Promise<ApiResponse<Answer>>) => {
        const before = await looking
        if (number !== session.number()) return notSent
        if (isOffline()) return sendIt() // nothing leaves the phone, so that nothing is remembered
        const attempt = await remember(kind, withoutSecrets(form), since, before)
        const answering = unlessLost(sendIt)
        const filled: Sent = { page, text: JSON.stringify(form) } // `renewed` may have corrected it
        forms.set(attempt, filled)
        const waiting = outcomeOf(attempt, answering, filled)
        filled.waiting = waiting
        holdWhile(attempt.id, Promise.allSettled([answering, waiting]))
        return waiting
      }),
    )
  }
  /** What is like a form before it is sent. Undefined if that can't be found out in time. */
  async function presentLike(form: Form, since: number) {
    const ids: string[] = []
    const note: IsNew = ({ id }) => !ids.push(String(id))
    async function search() {
      for await (const made of find(form, ask, since, note)) ids.push(String(made?.id))
      return ids
    }
    // A single request may get lost.
    return Promise.race([search().catch(search), pass(BEFOREHAND)]).catch(() => undefined)
  }

  async function outcomeOf(attempt: Attempt, answering: Promise<ApiResponse<Answer>>, filled: Sent) {
    const answer = await answerOrRecord(answering, attempt).catch((error) => {
      if (error instanceof RequestFailure) return findOut(attempt, filled)
      throw error // such as the end of the session
    })
    if (!answer) {
      tellUnknown(attempt)
      answering.then((late) => tellLate(attempt, late, filled)).catch(() => {}) // it's looked for before the next one is sent
      return notSent
    }
    if (answer === notSent) return answer
    await settle(attempt)
    keep(answer, attempt)
    return answer
  }
  const keep = ({ data }: ApiResponse<Answer>, attempt: Attempt) => void (data && idOf && keepMade(idOf(data), attempt))
  /** The answer or, if it takes long, what the server has made meanwhile. Undefined if nobody knows after a while. */
  async function answerOrRecord(answering: Promise<ApiResponse<Answer>>, attempt: Attempt) {
    for (let times = 0; times < 3; times++) {
      const answer = await Promise.race([answering, pass(SLOW)])
      if (answer) return answer
      const fate = await Promise.race([answering, look(attempt)])
      if ('code' in fate) return fate
      if (fate.is === 'found') return accept(fate.made, attempt)
      if (fate.is === 'unreached') return
    }
  }
  /** Looks at once for what a request without an answer has made. If that can't be found out, the user is told. */
  async function findOut(attempt: Attempt, filled: Sent): Promise<ApiResponse<Answer>> {
    const end = performance.now() + PATIENCE
    for (let misses = 0; performance.now() < end && !isOffline(); await pass(LOOK_AGAIN)) {
      if (isOpen(filled.page)) showToast({ type: 'loading', message: '正在确认是否已保存' })
      const { is, made } = await look(attempt, end - performance.now())
      if (is === 'found') return accept(made, attempt)
      if (is === 'hidden' || is === 'alike') break
      // The request may still be on its way when the app looks for the first time.
      if (is === 'missing' && ++misses === 2) {
        filled.told = 'missing'
        tellUser(`没有查到${toldOf(attempt.sent)}，请重试`)
        return notSent
      }
    }
    tellUnknown(attempt)
    return notSent
  }
  const tellUnknown = ({ sent }: Attempt) => tellUser(`网络不佳，尚不知道${toldOf(sent)}是否已保存`)
  /** The user has gone on without knowing, and hears it by name. */
  async function tellLate(attempt: Attempt, answer: ApiResponse<Answer>, filled: Sent) {
    if (!(await isStillOpen(attempt))) return
    const isSaved = answer.code === 200
    if (isSaved) filled.told = 'saved'
    await settle(attempt, isSaved && isOpen(filled.page)) // he may save the form once more
    keep(answer, attempt)
    await send(once(JSON.parse(filled.text) as Form, async () => answer)) // whatever shows the record loads again
    tellUser(`${toldOf(attempt.sent, answer.data)}${isSaved ? '已保存' : `没有保存，${answer.msg}`}`)
  }

  /** The answer that a found record stands for. */
  function accept({ id, found }: Made, attempt: Attempt): ApiResponse<Answer> {
    if (id) keepMade(id, attempt)
    return { code: 200, msg: '', data: found }
  }
  /** Looks for what an attempt has made. */
  async function look(attempt: Attempt, patience = PATIENCE): Promise<Fate<Made>> {
    const number = session.number()
    const { sent, since, before } = attempt
    const isNew: IsNew = ({ id, creator }) =>
      !before?.includes(String(id)) && !isMadeByOther(String(id), attempt) && isOwn(creator)
    async function search(): Promise<Fate<Made>> {
      let changed: Made | undefined
      for await (const made of find(JSON.parse(sent) as Form, ask, since, isNew)) {
        if (!made) return { is: 'hidden' }
        const { id = '', maker, time, news } = made
        if (!isNew({ id, creator: maker }) || !isMadeSince(time, since)) continue
        if (!news) return { is: before ? 'found' : 'alike', made }
        changed ??= made
      }
      return changed ? { is: 'alike', made: changed } : { is: 'missing' }
    }
    try {
      return (await Promise.race([search(), pass(patience)])) ?? { is: 'unreached' }
    } catch (error) {
      if (number !== session.number()) throw error
      if (error instanceof RequestFailure && isPassing(error)) return { is: 'unreached' }
      console.error(error) // it would fail again, such as what an older build of the app has sent
      return { is: 'hidden' }
    }
  }

  /** What the open attempts have made, as far as the app can find out. */
  create.found = async () => {
    const fates = await Promise.all((await openAttempts(kind)).map((attempt) => look(attempt)))
    return fates.flatMap(({ is, made }) => (is === 'found' ? made.found : []))
  }
  /** The attempts of which the user doesn't know yet what has become. */
  const unknown = async () => (await openAttempts(kind)).filter((attempt) => forms.get(attempt)?.told !== 'saved')
  create.isOpen = async () => (await unknown()).length > 0
  /** Which of these goods such an attempt has: it may be what holds them. */
  create.sentAmong = async (ids: string[]) => {
    const attempts = await unknown()
    return ids.filter((id) => attempts.some(({ sent }) => sent.includes(JSON.stringify(id))))
  }
  return create
}
