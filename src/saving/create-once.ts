import { NetworkType, getNetworkType } from '@/device/network'
import { isSeen, onceSeen, oneTabAtATime } from '@/device/tabs'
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
import { type Attempt, openAttempts, remember, settle } from './attempts'
import { keepMade, knownRecords, learnRecords, recallMade } from './known-records'
import { type Origin, isMadeSince, isOwn } from './origin'

/** Answers the data of an operation, or throws. The user isn't told of a failure: he hasn't asked for it. */
export type Ask = <Data>(load: () => Promise<ApiResponse<Data>>) => Promise<Data>
const ask: Ask = async (load) => {
  const { code, data } = await quietly(load)
  if (code !== 200 || data === null) throw new RequestFailure(code, 'the search for a new record failed')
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
}

/** What is saved now. */
interface Retry<Form> {
  form: Form
  /** The form without passwords, which aren't kept on the phone. */
  text: string
  page?: object
  /** No other tab is sending the same. */
  isAlone: boolean
}
const withoutSecrets = (form: object) =>
  JSON.stringify(form, (key, value: unknown) => (/pwd|password/i.test(key) ? undefined : value))
const formPage = () => openPages().findLast(({ route }) => !route.transparent)

/** What only this tab knows of its attempts: the page and the form with its passwords, and as long as it lasts, the sending. */
const own = new Map<string, { page?: object; form: string; sending?: Promise<unknown> }>()

const success = <Answer>(data: Answer): ApiResponse<Answer> => ({ code: 200, msg: '', data })
/** Nobody knows whether it is saved. The user has been told so. */
const unknown = { ...notSent }

/** In ms: how long the app looks for what a request without an answer has made, and how often. */
const PATIENCE = 6000
const LOOK_AGAIN = 1500
/** In ms: when it looks for the first time while no answer comes. A lost one ends only after two minutes. */
const SLOW = 10_000
const pass = (time: number) => new Promise<void>((done) => setTimeout(done, time))

/** Where the user is, and once he looks at his phone. */
const tellUser = (message: string) => onceSeen(() => showToast({ message }))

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
}: CreateOnceOptions<Form, Answer>) {
  type Made = Candidate<Answer>

  let isListed = !list
  /** Called by a form when it opens, too. Nobody waits for it. */
  async function learn(form: Partial<Form>) {
    if (!list) return
    isListed = false
    try {
      learnRecords(kind, await list(form, ask))
      isListed = true
    } catch (error) {
      console.error(error)
    }
  }
  function toldOf({ sent }: Attempt, found?: Answer | null) {
    try {
      return tell(JSON.parse(sent) as Form, found)
    } catch {
      return '内容' // an older build of the app had another form
    }
  }

  /** What an attempt has made; null if nobody can say. Throws if the server isn't reached. */
  async function look({ sent, since, before, isUnsure }: Attempt): Promise<Made | null | undefined> {
    const isNew: IsNew = ({ id, creator }) => !before.includes(String(id)) && isOwn(creator)
    const mayBeIt = ({ id = '', maker, time }: Made) =>
      isNew({ id, creator: maker }) && ((!!list && !isUnsure) || isMadeSince(time, since))
    let changed: Made | undefined
    try {
      for await (const made of find(JSON.parse(sent) as Form, ask, since, isNew)) {
        if (!made) return changed ?? null
        if (!mayBeIt(made)) continue
        if (!made.news) return made
        changed ??= made
      }
      return changed
    } catch (error) {
      if (error instanceof RequestFailure && error.statusCode < 0) throw error
      console.error(error)
      return null
    }
  }
  function take({ id, found }: Made) {
    if (id) keepMade(kind, { id }) // it isn't taken for the next one
    return success(found)
  }
  /** Whether the user needn't be asked if that is it. */
  const isClear = (made: Made | null | undefined, { isUnsure }: Attempt): made is Made =>
    !!made && !made.news && !isUnsure

  /** The answer or, if it takes long, what the server has made meanwhile. */
  function orMade(answering: Promise<ApiResponse<Answer>>, attempt: Attempt): Promise<ApiResponse<Answer>> {
    return new Promise((resolve, reject) => {
      const timer = setInterval(async () => {
        const made = await look(attempt).catch(() => undefined)
        if (isClear(made, attempt)) resolve(take(made))
      }, SLOW)
      void answering.then(resolve, reject).finally(() => clearInterval(timer))
    })
  }
  /** Looks at once for what a request without an answer has made: the record is still as it was sent. */
  async function findOut(attempt: Attempt, hasLeft: () => boolean): Promise<ApiResponse<Answer>> {
    const end = performance.now() + PATIENCE
    const isReachable = () => performance.now() < end && getNetworkType() !== NetworkType.none
    const tooLate = pass(PATIENCE)
    let misses = 0
    while (isReachable()) {
      if (!hasLeft()) showToast({ type: 'loading', message: '正在确认是否已保存' })
      const looking = look(attempt).then((made) => ({ made }))
      const looked = await Promise.race([looking, tooLate]).catch(() => {})
      if (isClear(looked?.made, attempt)) return take(looked.made)
      // The request may still be on its way when the app looks for the first time.
      if (looked?.made === null || (looked && ++misses === 2)) break
      await pass(LOOK_AGAIN)
    }
    const told = toldOf(attempt)
    tellUser(misses ? `没有查到${told}，请重试` : `网络不佳，尚不知道${told}是否已保存`)
    return unknown
  }

  /** Sends a form and answers what it has made, also if there is no answer. Who has left the form is told where he is. */
  async function sendNew(form: Form, page?: object) {
    const hasLeft = () => !openPages().some((open) => open === page)
    const attempt = await remember(kind, withoutSecrets(form), knownRecords(kind), !isListed)
    async function follow(answering: Promise<ApiResponse<Answer>>) {
      const answer = await orMade(answering, attempt).catch((error) => {
        if (error instanceof RequestFailure) return findOut(attempt, hasLeft)
        throw error // such as the end of the session
      })
      if (answer === unknown) return answer
      await settle(attempt)
      if (answer.code !== 200) return answer
      if (idOf && answer.data) keepMade(kind, { id: idOf(answer.data) })
      void learn(form)
      if (page && hasLeft()) toldOfForm.add(page)
      if (hasLeft() || !isSeen()) tellUser(`${toldOf(attempt, answer.data)}已保存`)
      return answer
    }
    const sending = send(once(form, (answer: () => Promise<ApiResponse<Answer>>) => follow(unlessLost(answer))))
    own.set(attempt.id, { page, form: JSON.stringify(form), sending })
    return sending.finally(() => delete own.get(attempt.id)!.sending)
  }

  /** Asks about an earlier attempt. Answers what it has made if the user means that, or undefined to send the form. */
  async function askAbout(attempt: Attempt, made: Made | null): Promise<ApiResponse<Answer> | undefined> {
    hideToast()
    const isUseful = !!made && !made.isOver
    const moment = (made?.time?.includes(':') && readTime(made.time)) || attempt.time
    const saved = `已于${timeOf(moment).slice(5, 16)}保存`
    const fate = made ? [saved, made.news].filter(Boolean).join('，') : '没有收到结果，可能已经保存'
    const question = isUseful ? '本次提交的就是这条记录吗？' : '请先核对，避免重复。是否仍要提交？'
    const answer = await confirm({
      title: '上次提交没有收到结果',
      message: `上次提交的${toldOf(attempt, made?.found)}${fate}，${question}`,
      ...(isUseful ? { cancelText: '不是，继续保存', confirmText: '就是这条' } : { confirmText: '仍要提交' }),
      tellDismissal: true,
    })
    if (answer === 'dismiss' || (answer === 'cancel' && !isUseful)) return notSent
    showToast({ type: 'loading', message: '加载中' })
    return answer === 'confirm' && isUseful ? success(made.found) : undefined
  }
  /** Settles an earlier attempt. Answers as above. */
  async function settleEarlier(attempt: Attempt, { form, text, page, isAlone }: Retry<Form>) {
    const here = own.get(attempt.id)
    const isThisForm = !!page && here?.page === page
    const isSame = isThisForm ? here!.form === JSON.stringify(form) : attempt.sent === text
    const found = await look(attempt)
    const made = !found && isSame && !isAlone ? null : found // another tab may still be sending it
    const isMeant = isThisForm && isClear(made, attempt)
    const answer = isMeant ? success(made.found) : made !== undefined ? await askAbout(attempt, made) : undefined
    if (answer === notSent) return answer
    await settle(attempt)
    if (made?.id) keepMade(kind, { id: made.id })
    if (!answer) return
    if (!isSame) await showTipConfirm(`${toldOf(attempt, answer.data)}上次已经保存，本次修改的内容没有保存，请核对`)
    return send(once(form, async () => answer)) // nothing is sent, but whatever shows the record loads again
  }

  /** `renewed` brings the form up to date once nothing is open any more, such as a deposit that the lost order has used. */
  async function create(form: Form, renewed = async (): Promise<Form | undefined> => form) {
    const [number, page, text] = [session.number(), formPage(), withoutSecrets(form)]
    // He may have left the form because it took long, and enter the same again.
    const isSame = ({ sent }: Attempt) => sent === text
    const same = (await openAttempts(kind)).filter(isSame)
    await Promise.allSettled(same.map(({ id }) => own.get(id)?.sending))
    return oneTabAtATime(`${kind} ${text}`, async (isAlone): Promise<ApiResponse<Answer>> => {
      if (number !== session.number()) return notSent // the next user would make the record, in his own shop
      await recallMade(kind)
      const open = await openAttempts(kind)
      const answered = same.filter(({ id }) => !open.some((one) => one.id === id))
      const lost = open.filter(({ id }) => !own.get(id)?.sending)
      for (const attempt of [...answered, ...lost.filter(isSame), ...lost.filter((one) => !isSame(one))]) {
        const answer = await settleEarlier(attempt, { form, text, page, isAlone }).catch((error) => {
          if (!(error instanceof RequestFailure)) throw error
          showToast({ message: `网络不佳，尚不知道${toldOf(attempt)}是否已保存，本次没有提交` })
          return notSent
        })
        if (answer) return answer
      }
      const current = await renewed()
      return current ? sendNew(current, page) : notSent
    })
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
