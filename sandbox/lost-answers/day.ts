import { vi } from 'vitest'
import { ok } from '@/services/testing'
import type { ConfirmOptions } from '@/utils/dialogs'
import type { ApiResponse, RequestOptions } from '@/utils/request/types'
import { Desk, openWorld } from '../chains/shop.ts'
import { stockIn } from '../store/goods.ts'
import { phone } from './phone.ts'
import { type Result, User, type Wish } from './user.ts'

/** What tells the things that a user enters from one another. */
export interface Content {
  name: string
  amount: string
  /** Not all forms have one. */
  date: string
}
/** Saves a filled form. */
export type Save = (form: never) => Promise<ApiResponse>

/** A kind of records, with the client's own form for it. */
export interface Kind {
  /** The operation that makes a record, and what the form sends to it. */
  make: string
  form: (desk: Desk, content: Content) => object
  /** Starts the client. */
  start: () => Promise<Save>
  records: (desk: Desk) => object[]
  /** What else can be done to a record. */
  correct?: string
  remove?: string
}

/** What becomes of a record that is sent. One that arrives late does so after the app has looked for it. */
export type Fate =
  | 'arrives'
  | 'gets lost'
  | 'arrives late'
  | 'loses its answer'
  | 'is answered after he has left'
  | 'is answered after a minute'

/** How a save fares. */
export interface Luck {
  fate?: Fate
  /** After the record nothing is answered any more, until the user tries again. */
  staysDown?: boolean
  /** The first search for an earlier record gets no answer. */
  searchFails?: boolean
}

/** Servers may answer times without seconds, and ids as numbers. */
const roughly = (answer: unknown) =>
  JSON.parse(
    JSON.stringify(answer)
      .replace(/( \d\d:\d\d):\d\d"/g, '$1"')
      .replace(/"id":"(\d+)"/g, '"id":$1'),
  )
const withTextIds = (form: object) => JSON.parse(JSON.stringify(form).replace(/"id":(\d+)/g, '"id":"$1"'))

/** A day on which a user enters records of one kind, while answers get lost. */
export class Day {
  readonly story: string[] = []
  readonly owner = new Desk(openWorld(), 0)
  readonly #colleague = new Desk(this.owner.world, 0, [], { ...this.owner.user, userId: '2', userName: '陈浩' })
  readonly user = new User(() => this.kind.records(this.owner))
  /** How many ms the phone's clock is ahead of the server's. */
  #ahead = 0
  #send!: Save
  /** What the form on the screen is for. */
  #wish?: Wish
  #sending?: { wish: Wish; fate: Fate; staysDown: boolean }
  /** How many of the next requests get no answer, apart from the one that sends a record. */
  #failing = 0
  /** What still travels to the server. */
  #late: (() => void)[] = []

  constructor(readonly kind: Kind) {
    const { context, merchant } = this.owner
    merchant.employees.push(this.#colleague.user)
    merchant.entries.costTypes.push({ id: '1', name: '快递费', status: 1 })
    for (const name of ['方巾', '丝带']) stockIn(context, { ...merchant.goods[0], name }, 3, '2027-02-01 10:00:00', 40)
    phone.stored.clear()
    phone.request = (options) => this.#request(options)
    phone.answer = (question) => this.#answer(question)
    phone.hears = () => {}
    vi.setSystemTime('2027-03-01T10:00:20+08:00')
  }

  chance = (choices: number[]) => new Desk(this.owner.world, 0, choices)
  #tell = (...details: string[]) => void this.story.push(`  ${details.join(', ')}`)

  async pass(minutes: number) {
    vi.setSystemTime(Date.now() + minutes * 60_000)
    for (const arrive of this.#late.splice(0)) arrive()
    await new Promise((done) => setTimeout(done)) // he reads what the app tells of it
  }
  putClock(minutes: number) {
    this.#tell(`${minutes} minutes`)
    this.#ahead += minutes * 60_000
    vi.setSystemTime(Date.now() + minutes * 60_000)
  }
  /** Asks the server, which has its own clock. */
  #ask(desk: Desk, operation: string, form: object) {
    const now = Date.now()
    vi.setSystemTime(now - this.#ahead)
    const answer = desk.ask(operation, form)
    vi.setSystemTime(now)
    return answer
  }
  /** Makes the record that fulfils a wish. */
  #make(desk: Desk, wish: Wish, form: object) {
    const before = new Set(this.user.book())
    const answer = this.#ask(desk, this.kind.make, form)
    this.user.booked.set(
      this.user.book().find((record) => !before.has(record))!,
      wish,
    )
    return answer
  }

  async #request({ url, data }: RequestOptions): Promise<ApiResponse> {
    const { RequestFailure } = await import('@/utils/request/transport')
    const operation = url.replace(/^\/api\//i, '')
    const form = withTextIds(data ?? {})
    const asked = Date.now()
    vi.setSystemTime(asked + 600)
    const answer = operation === this.kind.make ? await this.#receive(form) : this.#look(operation, form)
    if (!answer) throw new RequestFailure(-1, '')
    await this.#learnTime(asked)
    return ok(roughly(answer.data))
  }
  /** The answer to what a page loads, if there is any. */
  #look = (operation: string, form: object) =>
    this.#failing-- > 0 ? undefined : { data: this.#ask(this.owner, operation, form) ?? null }
  /** The answer to the record that the user sends, if there is any. */
  async #receive(form: object) {
    const { wish, fate, staysDown } = this.#sending!
    const make = () => this.#make(this.owner, wish, form)
    if (staysDown) this.#failing = Infinity
    if (fate === 'gets lost') return
    if (fate === 'arrives late') return void this.#late.push(make)
    if (fate === 'is answered after a minute') {
      await new Promise<void>((arrive) => this.#late.push(arrive))
      phone.hears = (message) => {
        if (!message.endsWith('已保存')) return
        phone.hears = () => {}
        this.#hears(wish, 'saved')
      }
    }
    const data = make() ?? null
    if (fate === 'loses its answer') return
    if (fate === 'is answered after he has left') this.leave()
    return { data }
  }
  /** The phone learns the server's time by each answer. */
  async #learnTime(asked = Date.now()) {
    const { learnServerTime } = await import('@/utils/clock')
    learnServerTime(new Date(Date.now() - this.#ahead).toUTCString(), asked)
  }
  #answer(question: ConfirmOptions) {
    if (question.title === '确认调整') return 'confirm' // the new balance
    const answer = this.user.answer(question, this.#sending!.wish)
    this.#tell(question.message!, answer)
    return answer
  }

  /** Starts the app anew: it knows no more than the phone has stored. */
  async start() {
    vi.resetModules()
    const { session, setSession } = await import('@/utils/request/session')
    const { userId, userName } = this.owner.user
    setSession({ ...session, ids: () => ({ userId, merchantId: '' }), userName: () => userName })
    this.#send = await this.kind.start()
    this.leave()
  }
  leave() {
    this.#wish = undefined
    phone.page = { ...phone.page, id: phone.page.id + 1 }
  }
  lookUp() {
    this.leave()
    this.user.looksUp()
  }
  async #open(wish: Wish) {
    this.leave()
    await this.#learnTime()
    this.#wish = wish
  }
  /** The user fills in a form with something new. */
  async fillIn(content: Content) {
    this.#tell(...Object.values(content))
    const wish: Wish = { content, form: JSON.stringify(this.kind.form(this.owner, content)), tries: [] }
    this.user.wishes.push(wish)
    await this.#open(wish)
  }
  /** He saves the form on the screen, or fills in once more what isn't saved yet. */
  async save(
    { fate = 'arrives', staysDown = false, searchFails = false }: Luck = {},
    wish = this.#wish ?? this.user.open.at(-1),
  ) {
    if (!wish) return
    if (this.#wish !== wish) await this.#open(wish)
    this.#tell(fate, ...(staysDown ? ['the line stays down'] : []), ...(searchFails ? ['the search fails'] : []))
    this.#sending = { wish, fate, staysDown }
    this.#failing = searchFails ? 1 : 0
    wish.tries.push([Date.now(), Date.now() - this.#ahead])
    this.#hears(wish, await this.#save(wish))
  }
  #hears(wish: Wish, result: Result) {
    this.user.hears(wish, result)
    if (result === 'saved' && this.#wish === wish) this.leave()
  }
  async #save({ form }: Wish): Promise<Result> {
    phone.message = ''
    const { code } = await this.#send(JSON.parse(form) as never)
    if (code === 200) return 'saved'
    return /尚不知道.*是否已保存$|没有查到/.test(phone.message) ? 'no answer' : 'not sent'
  }

  /** Somebody enters something on another phone: a colleague, or the user himself. */
  enterElsewhere(content: Content, isOwn = false) {
    const desk = isOwn ? this.owner : this.#colleague
    this.#tell(desk.user.userName, ...Object.values(content))
    const form = this.kind.form(desk, content)
    if (!isOwn) return void this.#ask(desk, this.kind.make, form)
    const wish: Wish = { content, form: JSON.stringify(form), tries: [], isDone: true }
    this.user.wishes.push(wish)
    this.#make(desk, wish, form)
  }
  /** The user or a colleague corrects or deletes a record that he knows. */
  change(way: 'correct' | 'remove', { one }: Desk) {
    const who = one([this.owner, this.#colleague])
    const records = this.user.records.filter(([, { isDone }]) => isDone || who !== this.owner)
    const operation = this.kind[way]
    if (!operation || !records.length) return
    const [record, wish] = one(records)
    const form = way === 'correct' ? this.kind.form(this.owner, { ...wish.content, amount: '150' }) : { isDeposit: 1 }
    this.#tell(who.user.userName)
    this.#ask(who, operation, { ...form, id: (record as { id: string }).id })
    this.user.hearsOfChange(wish)
  }
}
