import { NetworkType, getNetworkType } from '@/device/network'
import { isSeen, onceSeen, oneTabAtATime } from '@/device/tabs'
import { isSameId } from '@/models/source-item'
import { type Once, once } from '@/services/changes'
import { openPages } from '@/shell'
import { readTime, timeOf } from '@/utils/day'
import { confirm, showTipConfirm } from '@/utils/dialogs'
import { quietly, unlessLost } from '@/utils/request/request'
import { session } from '@/utils/request/session'
import { RequestFailure } from '@/utils/request/transport'
import { type ApiResponse, notSent } from '@/utils/request/types'
import { hideToast, showToast } from '@/utils/toast'
import { toldOfForm } from '@/utils/told'
import { type Attempt, type Sought, openAttempts, remember, settle, withoutDoubles } from './attempts'
import { keepMade, knownRecords, learnRecords, recallRecords } from './known-records'
import { type Origin, isMadeSince, isOwn } from './origin'

/** Answers the data of an operation, or throws. The user isn't told of a failure: he hasn't asked for it. */
export type Ask = <Data>(load: () => Promise<ApiResponse<Data>>) => Promise<Data>
const ask: Ask = async (load) => {
  const { code, data } = await quietly(load)
  if (code !== 200 || data === null) throw new Error(`The search for a new record was refused: ${code}`)
  return data
}

const momentOf = ({ time = '' }: Origin) => readTime(time) ?? 0

/** A record that may be the one that was sent. */
interface Candidate<Answer> extends Origin {
  /** Stands for the lost answer. */
  found: Answer
  /** What has become of it since, such as "后改为¥600". */
  news?: string
  /** It is of no use any more, such as a cancelled order. */
  isOver?: boolean
}
/** Whether a record may be the new one: the phone didn't know it before, and no colleague has made it. */
export type IsNew = (record: { id: string; creator?: string }) => boolean

interface CreateOnceOptions<Form, Answer> {
  /** The kind of record, such as "gift", under which the phone remembers the attempts. */
  kind: string
  /** Names what was sent as the user knows it, such as "收支（¥12，顺丰）". A found record may tell more, such as its number. */
  tell: (sent: Form, found?: Answer | null) => string
  send: (form: Once<Form>) => Promise<ApiResponse<Answer>>
  /**
   * Looks on the server for records that are like the one that was sent at `since`: the first one that is new counts. Null if
   * this user may not search.
   */
  find: (form: Form, ask: Ask, since: number, isNew: IsNew) => AsyncIterable<Candidate<NoInfer<Answer>> | null>
  /** The id in an answer: the record isn't taken for the next one that gets lost. */
  idOf?: (answer: Answer) => string
  /**
   * For equal records whose answers have no id: the latest ones. Those that are there when the form opens, which calls
   * `learn`, aren't taken for the new one.
   */
  list?: (form: Partial<Form>, ask: Ask) => Promise<readonly { id: string }[]>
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
interface Filled {
  page?: object
  /** With passwords, which aren't kept on the phone. */
  text: string
}
interface Sent extends Filled {
  /** Until the request has ended. */
  sending?: Promise<unknown>
  /** Another form has found out what has become of it. This one, which is still open, finds it out again. */
  isSettled?: boolean
}
/** The forms of attempts, as long as the app runs. */
const forms = new WeakMap<Attempt, Sent>()

const withoutSecrets = (form: object) =>
  JSON.stringify(form, (key, value: unknown) => (/pwd|password/i.test(key) ? undefined : value))
const isOpen = (page?: object) => openPages().some((open) => open === page)
/** No answer, or one from a gateway whose server is away for a moment. */
const isPassing = ({ statusCode }: RequestFailure) => statusCode < 0 || statusCode > 500
const isOffline = () => getNetworkType() === NetworkType.none
/** Where the user is, once he looks at his phone, and as long as it takes to read. */
const tellUser = (message: string) => onceSeen(() => showToast({ message, duration: 4000 }))

/** In ms: how long the app looks for what a request without an answer has made, and how often. */
const PATIENCE = 6000
const LOOK_AGAIN = 1500
/** In ms: how often it looks while the answer takes long. A lost one ends only after two minutes. */
const SLOW = 10_000
const pass = (time: number) => new Promise<undefined>((done) => setTimeout(done, time))

/**
 * Makes a record that must not exist twice. If its answer gets lost or takes long, the app looks at once whether the server
 * has the record, and tells the user. What it can't find out then stays on the phone, also over a restart, and is settled
 * before anything else of this kind is sent.
 */
export function createOnce<Form extends object, Answer>({
  kind,
  tell,
  send,
  find,
  idOf,
  list,
  owner,
}: CreateOnceOptions<Form, Answer>) {
  type Made = Candidate<Answer>
  function toldOf(sent: string, found?: Answer | null) {
    try {
      return tell(JSON.parse(sent) as Form, found)
    } catch {
      return '内容' // an older build of the app had another form
    }
  }

  function isOfOther({ sent }: Attempt, form: Partial<Form>) {
    try {
      return !!owner && !isSameId((JSON.parse(sent) as Form)[owner], form[owner])
    } catch {
      return false // an older build of the app has kept it otherwise
    }
  }

  /** `renewed` brings the form up to date once nothing is open any more, such as a deposit that the lost order has used. */
  async function create(form: Form, renewed = async (): Promise<Form | undefined> => form) {
    const [number, sent] = [session.number(), withoutSecrets(form)]
    const page = openPages().findLast(({ route }) => !route.transparent)
    const filled = { page, text: JSON.stringify(form) }
    // He may have left the form because it took long, and enter the same again.
    const same = (await openAttempts(kind)).filter((attempt) => attempt.sent === sent)
    await Promise.allSettled(same.map((attempt) => forms.get(attempt)?.sending))
    const answer = await oneTabAtATime(`${kind} ${sent}`, async () => {
      const earlier = withoutDoubles([...same, ...(await openAttempts(kind))])
      if (number !== session.number()) return notSent // the next user would make the record, in his own shop
      for (const attempt of earlier) {
        const before = forms.get(attempt)
        if (before?.sending || (before?.isSettled && before.page !== page) || isOfOther(attempt, form)) continue
        const fate = await look(attempt)
        // Its answer may have come meanwhile, or another form has settled it. The same content is asked about all the same.
        if (!same.includes(attempt) && !(await openAttempts(kind)).some(({ id }) => id === attempt.id)) continue
        const answer = await settleEarlier(attempt, fate, form, filled)
        if (answer) return answer
      }
      const current = await renewed()
      await recallRecords(kind) // other tabs may just have made some
      return current ? sendNew(current, page) : notSent
    })
    const hasLeft = !isOpen(page)
    if (answer.code === 200 && (hasLeft || !isSeen())) {
      if (page && hasLeft) toldOfForm.add(page)
      tellUser(`${toldOf(sent, answer.data)}已保存`)
    }
    return answer
  }

  /** Answers the record of an earlier attempt if the user means that, `notSent` if he has to wait, and otherwise nothing. */
  async function settleEarlier(attempt: Attempt, { is, made }: Fate<Made>, form: Form, { page, text }: Filled) {
    const before = forms.get(attempt)
    const isThisPage = !!page && before?.page === page
    if (is === 'unreached') {
      tellUser(`网络不佳，尚不知道${toldOf(attempt.sent)}是否已保存，本次没有提交`)
      return notSent
    }
    const isMeant = is === 'found' && isThisPage
    if (!isMeant && is !== 'missing' && !isOpen(page)) {
      // He has left the form, and would answer the question for the one that he is in now.
      tellUser(`${toldOf(withoutSecrets(form))}没有提交，请重试`)
      return notSent
    }
    const choice = isMeant ? 'this' : is === 'missing' ? 'other' : await askAbout(attempt, made)
    if (!choice) return notSent
    const staysOpen = !!before && !isThisPage && isOpen(before.page)
    await settle(attempt, staysOpen)
    if (staysOpen) before.isSettled = true
    if (!made) return
    const answer = accept(made)
    if (choice === 'other') return
    if (text !== (isThisPage ? before.text : attempt.sent)) {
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
  const sendNew = (form: Form, page?: object) =>
    send(
      once(form, async (sendIt: () => Promise<ApiResponse<Answer>>) => {
        const made = unlisted.filter((one) => !isOfOther(one, form))
        const isListed = !list || (await Promise.race([listings.get(ownerOf(form)), false])) // nobody waits for a list
        const others =
          isListed && !made.length ? undefined : made.map(({ sent, since, before }) => ({ sent, since, before }))
        const attempt = await remember(kind, withoutSecrets(form), knownRecords(kind), others)
        const filled = { page, text: JSON.stringify(form) } // `renewed` may have corrected it
        const sending = outcomeOf(attempt, unlessLost(sendIt), form, page)
        forms.set(attempt, { ...filled, sending })
        return sending.finally(() => forms.set(attempt, filled))
      }),
    )
  async function outcomeOf(attempt: Attempt, answering: Promise<ApiResponse<Answer>>, form: Form, page?: object) {
    const answer = await answerOrRecord(answering, attempt).catch((error) => {
      if (error instanceof RequestFailure) return findOut(attempt, page)
      throw error // such as the end of the session
    })
    if (answer === notSent) return answer
    await settle(attempt)
    if (answer.code === 200) {
      if (answer.data && idOf) keepMade(kind, { id: idOf(answer.data) })
      else if (list && !accepted.has(answer)) unlisted = [...unlisted, attempt]
      void learnLatest(form)
    }
    return answer
  }
  /** The answer or, if it takes long, what the server has made meanwhile. */
  function answerOrRecord(answering: Promise<ApiResponse<Answer>>, attempt: Attempt) {
    let timer: ReturnType<typeof setInterval>
    const finding = new Promise<ApiResponse<Answer>>((resolve, reject) => {
      const lookAgain = () => look(attempt).then(({ is, made }) => is === 'found' && resolve(accept(made)), reject)
      timer = setInterval(lookAgain, SLOW)
    })
    return Promise.race([answering, finding]).finally(() => clearInterval(timer))
  }
  /** Looks at once for what a request without an answer has made. If that can't be found out, the user is told. */
  async function findOut(attempt: Attempt, page?: object): Promise<ApiResponse<Answer>> {
    const end = performance.now() + PATIENCE
    let misses = 0
    for (; performance.now() < end && !isOffline(); await pass(LOOK_AGAIN)) {
      if (isOpen(page)) showToast({ type: 'loading', message: '正在确认是否已保存' })
      const fate = await Promise.race([look(attempt), pass(end - performance.now())])
      if (fate?.is === 'found') return accept(fate.made)
      if (fate?.is === 'hidden' || fate?.is === 'alike') break
      // The request may still be on its way when the app looks for the first time.
      if (fate?.is === 'missing' && ++misses === 2) break
    }
    const told = toldOf(attempt.sent)
    tellUser(misses ? `没有查到${told}，请重试` : `网络不佳，尚不知道${told}是否已保存`)
    return notSent
  }

  /** Answers that stand for found records, whose ids are known. */
  const accepted = new WeakSet<ApiResponse>()
  /** The answer that a found record stands for. The record isn't taken for the next one. */
  function accept(made: Made) {
    keepMade(kind, made)
    const answer: ApiResponse<Answer> = { code: 200, msg: '', data: made.found }
    accepted.add(answer)
    return answer
  }
  /** Looks for what an attempt has made. */
  async function look(attempt: Attempt): Promise<Fate<Made>> {
    const number = session.number()
    const { unlisted } = attempt
    /** What the earlier forms have made. The phone may know it by now. */
    const taken: string[] = []
    /** What is like a sent form: the first that is listed or, of several that were sent one after the other, the oldest. */
    async function search({ sent, since, before }: Sought, isEarlier = false): Promise<Fate<Made>> {
      const known = new Set([...before, ...taken])
      const isNew: IsNew = ({ id, creator }) => !known.has(String(id)) && isOwn(creator)
      let like: Made | undefined
      let changed: Made | undefined
      for await (const made of find(JSON.parse(sent) as Form, ask, since, isNew)) {
        if (!made) return { is: 'hidden' }
        const { id = '', maker, time, news } = made
        if (!isNew({ id, creator: maker }) || !((list && !unlisted) || isMadeSince(time, since))) continue
        if (news) changed ??= made
        else if (!like || momentOf(made) <= momentOf(like)) like = made
        if (like && !isEarlier) break
      }
      if (like) return { is: unlisted ? 'alike' : 'found', made: like }
      return changed ? { is: 'alike', made: changed } : { is: 'missing' }
    }
    try {
      for (const earlier of unlisted ?? []) {
        const { made } = await search(earlier, true)
        if (made && !made.news) taken.push(String(made.id))
      }
      return await search(attempt)
    } catch (error) {
      if (number !== session.number()) throw error
      if (error instanceof RequestFailure && isPassing(error)) return { is: 'unreached' }
      console.error(error) // it would fail again, such as what an older build of the app has sent
      return { is: 'hidden' }
    }
  }

  const ownerOf = (form: Partial<Form>) => owner && String(form[owner])
  /** For each owner whether the phone knows his latest records, since his form has opened: none is taken for the new one. */
  const listings = new Map<string | undefined, Promise<boolean>>()
  /** What it has made since, without an id in the answer. */
  let unlisted: Attempt[] = []
  async function learnLatest(form: Partial<Form>) {
    if (!list) return true
    const answered = unlisted
    try {
      learnRecords(kind, await list(form, ask))
      unlisted = unlisted.filter((one) => !answered.includes(one) || isOfOther(one, form))
      return true
    } catch {
      return false // he may not read the list, or the line is down: the time of entry tells then
    }
  }
  /** Called by a form when it opens. Nobody waits for it. */
  async function learn(form: Partial<Form>) {
    const latest = learnLatest(form)
    listings.set(ownerOf(form), latest)
    await latest
  }

  create.learn = learn
  /** Whether nobody knows yet what has become of an earlier attempt. */
  create.isOpen = async () => (await openAttempts(kind)).length > 0
  /** Which of these goods such an attempt has: it may be what holds them. */
  create.sentAmong = async (ids: string[]) => {
    const attempts = await openAttempts(kind)
    return ids.filter((id) => attempts.some(({ sent }) => sent.includes(JSON.stringify(id))))
  }
  return create
}
