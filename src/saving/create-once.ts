import { isOffline } from '@/device/network'
import { heldNames, holdWhile, isSeen, oneTabAtATime, whenSeen } from '@/device/tabs'
import { isSameId } from '@/models/source-item'
import { type Once, once } from '@/services/changes'
import { openPages } from '@/shell'
import { lastAnswered } from '@/utils/clock'
import { readTime, timeOf } from '@/utils/day'
import { confirm, showTipConfirm } from '@/utils/dialogs'
import { beforeSaving } from '@/utils/request/patience'
import { unlessLost } from '@/utils/request/request'
import { session } from '@/utils/request/session'
import { RequestFailure } from '@/utils/request/transport'
import { type ApiResponse, notSent } from '@/utils/request/types'
import { hideToast, showToast } from '@/utils/toast'
import { toldOfForm } from '@/utils/told'
import { type Attempt, note, openAttempts, remember, settle, withoutDoubles } from './attempts'
import { type Candidate, type Fate, type Find, PATIENCE, lookFor, pass, presentLike } from './fate'
import { keepMade } from './origin'

/** A kind of record: how it is sent, named and found. */
export interface Kind<Form, Answer> {
  /** Its name, such as "gift", under which the phone remembers the attempts. */
  kind: string
  /** Names what was sent as the user knows it, such as "收支（¥12，顺丰）". A found record may tell more, such as its number. */
  tell: (sent: Form, found?: Answer | null) => string
  send: (form: Once<Form>) => Promise<ApiResponse<Answer>>
  find: Find<Form, NoInfer<Answer>>
  /** The id in an answer, by which lists know what is new. */
  idOf?: (answer: Answer) => string
  /** What a record belongs to, such as its customer. The user isn't asked about what he has sent for another one. */
  owner?: keyof Form & `${string}Id`
}

/** A form that the user saves. */
type Filled = Required<Pick<Attempt, 'page' | 'text'>>

/** Reads what an attempt has sent: an older build of the app may have had another form. */
function read<Result>(how: () => Result, otherwise: Result) {
  try {
    return how()
  } catch {
    return otherwise
  }
}
const isSecret = (key: string) => /pwd|password/i.test(key)
const withoutSecrets = (form: object) =>
  JSON.stringify(form, (key, value: unknown) => (isSecret(key) ? undefined : value))
/** Who enters the same once more has to upload its photos again, so that they have other addresses. */
const contentOf = (sent: string) =>
  JSON.stringify(JSON.parse(sent), (key, value: unknown) =>
    isSecret(key) || /^(https?:\/)?\//.test(`${value}`) ? undefined : value,
  )
/** Whether an attempt has come from this form, or had the same content. */
const isSame = (attempt: Attempt, { page, text }: Filled) =>
  attempt.page === page || read(() => contentOf(attempt.sent) === contentOf(text), false)

const isOpen = (page?: object) => openPages().some((open) => open === page)
/** Where the user is, once he looks at his phone, and as long as it takes to read. */
const tellUser = (message: string) => whenSeen().then(() => showToast({ message, duration: 4000 }))
const showLoading = (message = '加载中') => showToast({ type: 'loading', message })

/** In ms: when the app looks whether a record is there whose answer takes long. After three times the user may go on. */
const SLOW = 10_000
/** In ms: how often it looks for what a request without an answer has made. */
const LOOK_AGAIN = 1500

/**
 * Makes a record that must not exist twice. If its answer gets lost or takes long, the app looks whether the server has the
 * record, and tells the user. What was there right before it was sent isn't the new one. What the app can't find out stays
 * on the phone, also over a restart, and is settled before anything else of this kind is sent.
 */
export function createOnce<Form extends object, Answer>({ kind, tell, send, find, idOf, owner }: Kind<Form, Answer>) {
  const toldOf = (sent: string, found?: Answer | null) => read(() => tell(JSON.parse(sent) as Form, found), '内容')
  /** Searches also if the answer is known: it may say less than the record. */
  const recordOf = (attempt: Attempt) => lookFor(find, { ...attempt, made: undefined })
  const isStillOpen = async ({ id }: Attempt) => (await openAttempts(kind)).some((one) => one.id === id)

  /** `renewed` brings the form up to date once nothing is open any more, such as a deposit that the lost order has used. */
  async function create(form: Form, renewed = async (): Promise<Form | undefined> => form) {
    const number = session.number()
    const page = openPages().findLast(({ route }) => !route.transparent) ?? {}
    const filled = { page, text: JSON.stringify(form) }
    // He may have left the form because it took long, and enter the same again.
    const same = (await openBefore(filled)).filter((attempt) => isSame(attempt, filled))
    await Promise.allSettled(same.map(({ waiting }) => waiting))
    // What another tab is about to send isn't there yet, and would count as missing.
    const answer = await oneTabAtATime(kind, async () => {
      if (number !== session.number()) return notSent // the next user would make the record, in his own shop
      return (await settleEarlier(same, filled)) ?? sendNew(form, renewed, page)
    })
    const hasLeft = !isOpen(page)
    if (answer.code === 200 && (hasLeft || !isSeen())) {
      if (hasLeft) toldOfForm.add(page)
      void tellUser(`${toldOf(filled.text, answer.data)}已保存`)
    }
    return answer
  }

  /** The attempts that are settled first. Another form that is still open finds out itself what has become of its own. */
  async function openBefore({ page, text }: Filled) {
    const ownerIn = (sent: string) => owner && (JSON.parse(sent) as Form)[owner]
    return (await openAttempts(kind)).filter(
      ({ sent, told, page: other }) =>
        (other === page || (told !== 'saved' && !isOpen(other))) &&
        read(() => isSameId(ownerIn(sent), ownerIn(text)), true),
    )
  }
  /**
   * Finds out what has become of earlier attempts. Answers the record of one if the user means that, and `notSent` if nothing
   * else may be sent yet.
   */
  async function settleEarlier(same: Attempt[], filled: Filled) {
    for (const attempt of withoutDoubles([...same, ...(await openBefore(filled))])) {
      const isAgain = isSame(attempt, filled)
      const isUnderWay = (await heldNames()).includes(attempt.id)
      if (isUnderWay && !isAgain) continue
      const fate = await lookFor(find, attempt, 2 * SLOW) // he would be refused for good on a slow line
      // Its answer may have come meanwhile. The same content is asked about all the same.
      if (!isAgain && !(await isStillOpen(attempt))) continue
      if (fate.is === 'unreached') {
        void tellUser(`网络不佳，尚不知道${toldOf(attempt.sent)}是否已保存，本次没有提交`)
        return notSent
      }
      if (fate.is !== 'missing' || isUnderWay) {
        const answer = await settleMade(attempt, fate, filled)
        if (answer) return answer
      } else {
        await settle(attempt)
        if (isAgain || attempt.told) continue
        // He has left its form without knowing, and would never hear of it.
        await showTipConfirm(`上次提交的${toldOf(attempt.sent)}没有保存，如仍需要，请重新录入`)
        showLoading()
      }
    }
  }

  /** Answers what an earlier attempt has made if the user means that, `notSent` if he goes back, and otherwise nothing. */
  async function settleMade(
    attempt: Attempt,
    { is, made }: Fate<Answer>,
    filled: Filled,
  ): Promise<ApiResponse<Answer> | undefined> {
    const { page, text } = filled
    const isUnchanged = text === (attempt.text ?? attempt.sent)
    const isMeant = is === 'found' && isUnchanged && attempt.page === page
    if (!isMeant && !isOpen(page)) {
      // He has left the form, and would answer the question for the one that he is in now.
      void tellUser(`${toldOf(text)}没有提交，请重试`)
      return notSent
    }
    const choice = isMeant ? 'this' : await askAbout(attempt, made)
    if (!choice) return notSent
    if (!made && attempt.made) return settleMade(attempt, await lookFor(find, attempt), filled) // known since he was asked
    await settle(attempt)
    if (!made) return
    attempt.told = 'saved'
    const answer = answerOf(made, attempt) // whatever he means, it isn't taken for a later one
    if (choice === 'other') return
    if (!isUnchanged) {
      const told = toldOf(attempt.sent, made.found)
      await showTipConfirm(`${told}上次已经保存，本次提交中不同的内容（包括重传的图片、新密码）没有保存，请核对`)
      toldOfForm.add(page) // "操作成功" would deny it
    }
    return reload(text, answer)
  }
  /** Asks whether the user means the record of an earlier attempt, or another one. Nothing if he goes back. */
  async function askAbout(attempt: Attempt, made?: Candidate<Answer>): Promise<'this' | 'other' | undefined> {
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
    showLoading()
    return answer === 'confirm' && isUsable ? 'this' : 'other'
  }

  /** Sends a form, and finds out what has become of it if there is no answer. */
  async function sendNew(entered: Form, renewed: () => Promise<Form | undefined>, page: object) {
    const [number, since] = [session.number(), lastAnswered()]
    const looking = presentLike(find, entered, since) // the form is brought up to date meanwhile
    const form = await beforeSaving(renewed)
    if (!form || number !== session.number()) return notSent
    return send(
      once(form, async (sendIt: () => Promise<ApiResponse<Answer>>) => {
        if (isOffline()) return sendIt() // nothing leaves the phone, so that nothing is remembered
        const attempt = await remember(kind, withoutSecrets(form), since) // who closes the app now hears of it the next time
        async function sendAfterLooking() {
          await note(attempt, { before: await looking })
          if (number !== session.number()) throw new Error('The session has ended')
          return unlessLost(sendIt)
        }
        const answering = sendAfterLooking()
        const waiting = outcomeOf(attempt, answering)
        Object.assign(attempt, { page, text: JSON.stringify(form), waiting })
        holdWhile(attempt.id, Promise.allSettled([answering, waiting]))
        return waiting
      }),
    )
  }
  /** The answer to an attempt, or the record that it has made. If nobody knows it after a while, the user can go on. */
  async function outcomeOf(attempt: Attempt, answering: Promise<ApiResponse<Answer>>) {
    const ending = answering.catch((error) => {
      if (error instanceof RequestFailure) return fateOfLost(attempt)
      throw error // such as the end of the session
    })
    const outcome = await answerOrFate(attempt, ending)
    if ('code' in outcome || outcome.is === 'found' || outcome.is === 'missing') return conclude(attempt, outcome)
    void tellUser(`网络不佳，尚不知道${toldOf(attempt.sent)}是否已保存`)
    attempt.waiting = undefined
    const hearing = ending.then(async (late) => void (attempt.told ?? (await conclude(attempt, late, true))))
    hearing.catch(() => {}) // it's looked for before the next one is sent
    return notSent
  }
  /** The answer that an outcome stands for. Who has gone on without it hears it by name. */
  async function conclude(attempt: Attempt, outcome: ApiResponse<Answer> | Fate<Answer>, isLate = false) {
    const { sent, page, text } = attempt
    if ('is' in outcome && outcome.is !== 'found') {
      // What he reads elsewhere may be covered by the next message.
      const noteRead = () => void (isOpen(page) && note(attempt, { told: 'missing' }))
      if (outcome.is === 'missing' && (await isStillOpen(attempt)))
        void tellUser(`没有查到${toldOf(sent)}，请重试`).then(noteRead)
      return notSent
    }
    const answer = 'code' in outcome ? noted(outcome, attempt) : answerOf(outcome.made, attempt)
    const { code, data, msg } = answer
    if (!isLate) {
      await settle(attempt)
      return answer
    }
    if (code === 200)
      attempt.made = { found: data, id: data ? idOf?.(data) : undefined, maker: undefined, time: undefined }
    await reload(text!, answer)
    await tellUser(`${toldOf(sent, data)}${code === 200 ? '已保存' : `没有保存，${msg}`}`)
    if (code === 200) attempt.told = 'saved'
    await settle(attempt, code === 200 && isOpen(page)) // he may save the form once more
    return answer
  }
  /** The answer or, if it takes long, what the server has made meanwhile. */
  async function answerOrFate(attempt: Attempt, ending: Promise<ApiResponse<Answer> | Fate<Answer>>) {
    for (let times = 0; times < 3; times++) {
      const outcome = await Promise.race([ending, pass(SLOW)])
      if (outcome) return outcome
      const fate = await Promise.race([ending, lookFor(find, attempt)])
      if ('code' in fate || !['missing', 'alike'].includes(fate.is)) return fate
    }
    return { is: 'unreached' } as const
  }
  /** What has become of an attempt that gets no answer any more. */
  async function fateOfLost(attempt: Attempt): Promise<Fate<Answer>> {
    const end = performance.now() + PATIENCE
    for (let misses = 0; performance.now() < end && !isOffline(); await pass(LOOK_AGAIN)) {
      if (attempt.waiting && isOpen(attempt.page)) showLoading('正在确认是否已保存')
      const fate = await lookFor(find, attempt, end - performance.now())
      // The request may still be on its way when the app looks for the first time.
      if (fate.is === 'missing' ? ++misses === 2 : fate.is !== 'unreached') return fate
    }
    return { is: 'unreached' }
  }
  /** Notes which record an attempt has made: lists show it as new, and no other attempt is taken to have made it. */
  function noted(answer: ApiResponse<Answer>, attempt: Attempt, id = answer.data && idOf?.(answer.data)) {
    if (answer.code !== 200) return answer
    if (id) keepMade(id)
    async function tellOthers() {
      const others = (await openAttempts(kind)).filter((other) => other.id !== attempt.id)
      if (!others.length) return
      const made = id ?? (await recordOf(attempt)).made?.id // not all answers name it
      if (made) for (const other of others) await note(other, { others: [...(other.others ?? []), String(made)] })
    }
    tellOthers().catch(console.error)
    return answer
  }
  /** The answer that a found record stands for. */
  const answerOf = ({ id, found }: Candidate<Answer>, attempt: Attempt) =>
    noted({ code: 200, msg: '', data: found }, attempt, id)
  /** Sends nothing, but whatever shows the record loads again. */
  const reload = (text: string, answer: ApiResponse<Answer>) => send(once(JSON.parse(text) as Form, async () => answer))

  /** What the open attempts have made, as far as the app can find out. */
  create.found = async () => {
    const fates = await Promise.all((await openAttempts(kind)).map(recordOf))
    return fates.flatMap(({ is, made }) => (is === 'found' ? made.found : []))
  }
  /** The attempts of which the user doesn't know yet what has become. */
  const unknown = async () => (await openAttempts(kind)).filter(({ told }) => told !== 'saved')
  create.isOpen = async () => (await unknown()).length > 0
  /** Which of these goods such an attempt has: it may be what holds them. */
  create.sentAmong = async (ids: string[]) => {
    const attempts = await unknown()
    return ids.filter((id) => attempts.some(({ sent }) => sent.includes(JSON.stringify(id))))
  }
  return create
}
