import { isSeen, onceSeen, oneTabAtATime } from '@/device/tabs'
import type { Price } from '@/models/good/record'
import { HIDDEN, isHidden } from '@/models/hidden'
import type { Once } from '@/services/changes'
import { openPages, topPage } from '@/shell'
import { type ConfirmOptions, confirm, showTipConfirm } from '@/utils/dialogs'
import { lastAnswered } from '@/utils/clock'
import { isSame } from '@/utils/merge'
import { inYuan } from '@/utils/price'
import { session } from '@/utils/request/session'
import { quietly } from '@/utils/request/request'
import { RequestFailure } from '@/utils/request/transport'
import { type ApiResponse, notSent } from '@/utils/request/types'
import { hideToast, showToast } from '@/utils/toast'
import { type Attempt, attemptsAt, keepAnswered, lostBy, sentAmong, settle } from './old-attempts'
import { keepMade, knownRecords, learnRecords, recallMade } from './known-records'
import { type Origin, isMadeSince, isOwn, toldOrigin } from './origin'

/** Answers the data of an operation, or throws, so that nothing is sent if the search for the earlier attempt fails. */
export type Ask = <Data>(answering: Answering<Data> | (() => Answering<Data>)) => Promise<Data>
type Answering<Data> = Promise<ApiResponse<Data>>

/** A warning before a form is sent once more, such as of a record that was made and then cancelled. */
export class Warning {
  constructor(readonly text: string) {}
}

/** A record like the lost one, which may also be another: its origin tells. */
interface Candidate<Answer> extends Origin {
  /** Stands for the lost answer; or a warning before the form is sent once more. */
  found: Answer | Warning
}
/** Records of which the server tells neither who has made them nor when. */
export function* ofUnknownOrigin<Row extends { id: string | undefined }>(rows: readonly Row[]) {
  for (const found of rows) yield { found, id: found.id, maker: undefined, time: undefined }
}

/**
 * Whether a record may be the lost one: the phone didn't know it before, and no colleague has made it. However alike another
 * one is, who took it for the lost one would lose his own.
 */
export type IsNew = (record: { id: string; creator?: string }) => boolean

interface CreateOnceOptions<Form, Answer> {
  /** The kind of record, such as "gift", under which the phone remembers the attempts. */
  kind: string
  /**
   * What two attempts at the same record have in common for certain, such as its customer, whatever else the user has
   * corrected.
   */
  subject: (form: Form) => unknown
  send: (form: Once<Form>) => Promise<ApiResponse<Answer>>
  /**
   * Looks on the server for the records that are like the one that was sent at `since`, the likeliest first. The first one
   * counts that `isNew` and was made since, and a warning only if there is no such record. Null if this user may not search.
   */
  find: (form: Form, ask: Ask, since: number, isNew: IsNew) => AsyncIterable<Candidate<Answer> | null>
  /**
   * Asks whether the found record is the same: "确认" keeps it, "取消" sends the form once more. It names what was sent, because
   * the user may be about to save something else, and a colleague may have corrected the record.
   */
  question: (found: Answer, sent: Form) => ConfirmOptions
  /** The id in an answer: the record isn't taken for the next one that gets lost. */
  idOf?: (answer: Answer) => string
  /**
   * For answers without an id: lists the latest records. Those that are there when the form opens, which calls `learn`, aren't
   * taken for the lost one, and no times are compared.
   */
  list?: (form: Partial<Form>, ask: Ask) => Promise<readonly { id: string }[]>
}

/** The question about a record that is recognised by its name, such as a tag. */
export const sameName = (what: string) => (): ConfirmOptions => ({
  title: `${what}可能已保存`,
  message: `上次提交没有收到结果，已有同名的${what}，是同一个吗？`,
  cancelText: '不是，继续保存',
  confirmText: '是同一个',
})

/** The question about money or points, which are recognised by what was sent. */
export const sameEntry = (what: string, told: string, counted = '笔'): ConfirmOptions => ({
  title: `${what}可能已保存`,
  message: `上次提交的${what}（${told}）没有收到结果，但已经保存，是同一${counted}吗？`,
  cancelText: '不是，继续保存',
  confirmText: `是同一${counted}`,
})

/** The goods of a row with their names, so that the question can tell them. */
export const goodsOf = ({ products }: { products: readonly { productInfo: { name: string } }[] }) => ({
  products: products.map(({ productInfo: { name } }) => ({ name })),
})

interface FoundGood {
  name?: string
  /** Some documents have their goods in here. */
  productInfo?: FoundGood | FoundGood[]
}
interface FoundDocument {
  showCode?: string
  products?: FoundGood[]
  price?: Price
}
/** The number of a found document, its goods and their price, as far as the server has answered them. */
function numberOf(found: unknown) {
  const { showCode, products = [], price = HIDDEN } = (found ?? {}) as FoundDocument
  const [first, ...others] = products.flatMap((product) => product.productInfo ?? product)
  const number = showCode ? ` ${showCode}` : ''
  const priced = isHidden(price) ? '' : `，${inYuan(price)}`
  if (first?.name) return `${number}（${first.name}${others.length ? ` 等${others.length + 1}件` : ''}${priced}）`
  return number && `${number} ` // a blank on either side of it
}
/**
 * The warning about a lost document that a colleague has cancelled, or whose goods have come back: its payment may lie in the
 * wallet, and the same cash must not be booked again.
 */
export const cancelledSince = (what: string, found: unknown, fate = '被取消') =>
  new Warning(`${what}${numberOf(found)}已经生效，随后${fate}，款项可能已退回或存入客户钱包`)
/** The question about a document with a number and goods, such as a transfer. */
export const sameDocument =
  (what: string, cancelText: string) =>
  (found: unknown): ConfirmOptions => ({
    title: `${what}可能已创建`,
    message: `上次提交没有收到结果，但${what}${numberOf(found)}已经生效，是同一单吗？`,
    cancelText,
    confirmText: '是同一单',
  })

/** For the kinds that aren't moved yet. */
export { hasAmount } from '@/models/hidden'
export { areSame } from './sent-goods'

const ask: Ask = async (answering) => {
  const { code, data } = await (typeof answering === 'function' ? answering() : answering)
  if (code !== 200 || data === null) throw new RequestFailure(code, 'the search for an earlier attempt failed')
  return data
}

/** Undefined if the user sends the form all the same. */
async function warn({ text } = new Warning('无法确认是否已经保存')) {
  hideToast()
  const answer = await confirm({
    title: '上次提交没有收到结果',
    message: `${text}，请先核对，避免重复。是否仍要提交？`,
    confirmText: '仍要提交',
  })
  if (answer !== 'confirm') return notSent
  showToast({ type: 'loading', message: '加载中' })
}

/**
 * The form without passwords, which aren't kept on the phone. After its page was closed, a form with a password therefore
 * counts as changed, and the user is asked to check it.
 */
const withoutSecrets = (form: object) =>
  JSON.stringify(form, (key, value: unknown) => (/pwd|password/i.test(key) ? undefined : value))

/**
 * Makes a record that must not exist twice. A request without an answer may have succeeded, so the phone remembers it.
 * Before the same record is sent again, even from another page or after a restart, it is looked up on the server.
 */
export function createOnce<Form extends object, Answer>({
  kind,
  subject,
  send,
  find,
  question,
  idOf,
  list,
}: CreateOnceOptions<Form, Answer>) {
  /** Nobody waits for it; at worst the user is asked about one of these records. */
  const learn = (form: Partial<Form>) =>
    void quietly(async () => list && learnRecords(kind, await list(form, ask))).catch(console.error)

  /** The first record like the form that may be what an attempt has made; null if nobody can say. */
  async function findLost({ time: since, before = [], here }: Attempt, form: () => Form) {
    const number = session.number()
    const isNew: IsNew = ({ id, creator }) => !before.includes(String(id)) && isOwn(creator)
    const mayBeIt = ({ id = '', maker, time }: Origin) =>
      isNew({ id, creator: maker }) && (!!list || isMadeSince(time, since))
    let warned: Candidate<Answer> | undefined
    try {
      for await (const candidate of find(form(), ask, since, isNew)) {
        if (candidate && !mayBeIt(candidate)) continue
        if (!(candidate?.found instanceof Warning)) return candidate
        warned ??= candidate
      }
      return warned
    } catch (error) {
      // The user tries again on a better line. But an older build of the app may have sent what can't be looked for any more.
      const isPassing = error instanceof RequestFailure && (here || error.statusCode < 0)
      if (isPassing) showToast({ message: '无法确认上次是否已保存，本次没有提交，请重试' })
      if (isPassing || number !== session.number()) throw error
      console.error(error)
      return null
    }
  }
  /**
   * Asks whether the existing record is the one that the user means. Undefined: it is another one, so the form is sent.
   */
  async function askIfSame(
    existing: Answer,
    { message, ...question }: ConfirmOptions,
    origin: Partial<Origin>,
    isCorrected: boolean,
  ): Promise<ApiResponse<Answer> | undefined> {
    hideToast()
    const answer = await confirm({
      ...question,
      message: [message, toldOrigin(origin)].join('\n').trim(),
      tellDismissal: true,
    })
    if (answer === 'cancel') return void showToast({ type: 'loading', message: '加载中' })
    if (answer === 'confirm' && isCorrected) await showTipConfirm('上次提交已经生效，本次修改的内容没有保存，请核对')
    return { code: answer === 'confirm' ? 200 : 0, msg: '', data: existing }
  }

  const subjectOf = (form: Form) => JSON.stringify(subject(form))

  interface Retry {
    form: Form
    /** The form as the attempts have it. */
    text: string
    /** What this page has sent before. */
    sentHere?: string
    /** What has succeeded while he tried again. */
    arrived?: { attempt: Attempt; data: unknown }
  }
  /** What has become of an attempt: it has made no record yet, or another than the user means, or he was asked. */
  interface Fate {
    attempt: Attempt
    fate: 'missing' | 'other' | 'asked'
    /** Undefined if the form is still to be sent. */
    answer?: ApiResponse<Answer>
  }

  /** Looks for the record of an earlier attempt, and asks whether it is meant. */
  async function askAbout(attempt: Attempt, { form, text, sentHere, arrived }: Retry): Promise<Fate> {
    const hasArrived = attempt.id === arrived?.attempt.id
    const sentBefore = () => (attempt.sent ? (JSON.parse(attempt.sent) as Form) : form)
    const candidate = await findLost(attempt, sentBefore)
    // What was answered is only asked about if the form finds the same, and not another record of this subject.
    const mayBeOther = attempt.isAnswered && !hasArrived && attempt.sent !== text
    if (mayBeOther && !isSame(await findLost(attempt, () => form), candidate)) return { attempt, fate: 'other' }
    const found = candidate && candidate.found
    const existing = hasArrived ? (arrived!.data as Answer) : found
    if (existing === undefined) return { attempt, fate: 'missing' }
    const isUnknown = found instanceof Warning || (existing === null && !hasArrived)
    const isCorrected = JSON.stringify(form) !== (sentHere ?? attempt.sent)
    const answer = isUnknown
      ? await warn(found instanceof Warning ? found : undefined)
      : await askIfSame(
          existing as Answer,
          question((found ?? existing) as Answer, sentBefore()), // what was found tells more than the first answer
          candidate ?? {},
          isCorrected,
        )
    if (answer?.code !== 0 && candidate?.id) keepMade(kind, { id: candidate.id }) // it isn't asked about again
    return { attempt, fate: 'asked', answer }
  }

  /** Asks about earlier attempts, the like ones first, until the user recognises a record or gives up. */
  async function askAboutAll(attempts: Attempt[], retry: Retry) {
    const isLike = ({ sent }: Attempt) => sent === retry.text
    const others = attempts.filter((one) => !isLike(one))
    // Of those that were answered only the last one is worth a search.
    const last = others.findLast(({ isAnswered }) => isAnswered)
    const fates: Fate[] = []
    for (const attempt of [...attempts.filter(isLike), ...others.filter((one) => !one.isAnswered || one === last)]) {
      fates.push(await askAbout(attempt, retry))
      if (fates.at(-1)!.answer) break
    }
    const having = (fate: Fate['fate']) => fates.flatMap((one) => (one.fate === fate ? one.attempt : []))
    return { answer: fates.at(-1)?.answer, missing: having('missing'), asked: having('asked') }
  }

  /** Sends the form of these pages. It may have been sent before at these times, and still arrive. */
  async function sendNew(form: Form, { page, formPage }: { page?: number; formPage?: object }, times: number[]) {
    const since = Math.min(lastAnswered(), ...times)
    const attempt = await attemptsAt(kind, subjectOf(form)).remember(withoutSecrets(form), since, knownRecords(kind))
    const answering = send(form as Once<Form>)
    attempt.here = { page, form: JSON.stringify(form), answering }
    const answer = await answering
    if (answer.code === 200 && idOf && answer.data) keepMade(kind, { id: idOf(answer.data) })
    if (answer.code === 200) learn(form)
    // Who has left the form meanwhile may not have seen the answer, and enters the same again, perhaps after another one.
    const hasLeft = !openPages().some((open) => open === formPage)
    if (answer.code === 200 && (hasLeft || !isSeen())) {
      await keepAnswered(attempt)
      if (!hasLeft) onceSeen(() => void settle([attempt]))
    } else await settle([attempt])
    return answer
  }

  async function create(form: Form): Promise<ApiResponse<Answer>> {
    const page = topPage()?.id
    const formPage = openPages().findLast(({ route }) => !route.transparent)
    const number = session.number()
    // The user may have corrected the subject since this page sent the form: he still means the same record.
    const lost = lostBy(kind, page)
    const subjectText = lost?.subject ?? subjectOf(form)
    const attempts = attemptsAt(kind, subjectText)
    const arrived = await attempts.arrival()
    const before = await attempts.find()
    if (arrived && !before.includes(arrived.attempt)) before.push(arrived.attempt)

    return oneTabAtATime(`${kind} ${subjectText}`, async (isAlone) => {
      if (number !== session.number()) return notSent // the next user would make the record, in his own shop
      await recallMade(kind)
      const open = await attempts.find()
      // Those that were answered in another tab are settled, but the user may have come here because it took long.
      const answered = before.filter(({ id }) => !open.some((attempt) => attempt.id === id))
      const earlier = [...open, ...answered.map((attempt) => ({ ...attempt, isAnswered: true }))]
      const { answer, missing, asked } = await askAboutAll(earlier, {
        form,
        text: withoutSecrets(form),
        sentHere: lost?.here?.form,
        arrived,
      })
      if (answer?.code === 200) await settle(asked)
      const refusal = answer ?? (isAlone ? undefined : await warn(new Warning('其他窗口仍在提交，尚无结果')))
      if (refusal) return refusal
      await settle([...missing, ...asked])
      const isSubject = subjectText === subjectOf(form)
      return sendNew(form, { page, formPage }, isSubject ? missing.map(({ time }) => time) : [])
    })
  }
  /** Whether this phone has sent the record before and doesn't know what has become of it. */
  create.isUnanswered = async (form: Form) => {
    const attempts = await attemptsAt(kind, subjectOf(form)).find()
    return attempts.some(({ isAnswered, sent }) => !isAnswered || sent === withoutSecrets(form))
  }
  create.learn = learn
  /** Which of these goods this phone has sent with a record whose answer nobody has seen: it may be what holds them. */
  create.sentAmong = (ids: string[]) => sentAmong(kind, ids)
  return create
}
