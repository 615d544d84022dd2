import type { ConfirmOptions } from '@/utils/dialogs'
import { readTime } from '@/utils/day'
import type { Content } from './day.ts'

/** Something that the user wants to have in the book once. */
export interface Wish {
  content: Content
  /** The filled form, as text. */
  form: string
  /** When he has sent it, as far as he knows: by his phone, whose clock may be wrong, and by the one on the wall. */
  tries: number[][]
  /** The last try got no answer, and he wasn't asked about it since. */
  isUnanswered?: boolean
  /** He knows that it is saved. */
  isDone?: boolean
  /** Its record was deleted after that. */
  isRemoved?: boolean
}
/** What he learns when he saves something. */
export type Result = 'saved' | 'not sent' | 'no answer'

const TWO_MINUTES = 120_000

/** Somebody who enters things, and answers the app's questions as honestly as he can. */
export class User {
  readonly wishes: Wish[] = []
  /** What he has sent and the server has booked, each with the wish that it fulfils. */
  readonly booked = new Map<object, Wish>()
  #isAskedInVain = false
  /** `book` has the records that there are now. */
  constructor(readonly book: () => readonly object[]) {}

  get open() {
    return this.wishes.filter(({ isDone }) => !isDone)
  }
  /** His records, with their wishes. */
  get records() {
    return [...this.booked].filter(([record]) => this.book().includes(record))
  }
  #equal = ({ form }: Wish) => ({
    records: this.records.filter(([, wish]) => wish.form === form),
    wishes: this.wishes.filter((wish) => wish.form === form && !wish.isRemoved),
  })

  hears(wish: Wish, result: Result) {
    if (result === 'not sent') return void wish.tries.pop()
    wish.isUnanswered = result === 'no answer'
    if (result === 'saved') this.#knows(wish)
  }
  /** He knows that something is saved. Of equal records he may take another one for it. */
  #knows(wish: Wish) {
    wish.isDone = true
    const { records } = this.#equal(wish)
    const free = records.find(([, other]) => !other.isDone)
    if (free && !records.some(([, other]) => other === wish)) this.booked.set(free[0], wish)
  }
  /** Whether the book has more records like this than he knows of. */
  #finds(wish: Wish) {
    const { records, wishes } = this.#equal(wish)
    return records.length > wishes.filter(({ isDone }) => isDone).length
  }
  /** Reads the book to see what is saved. */
  looksUp() {
    for (const wish of this.open)
      if (this.#finds(wish)) this.#knows(wish)
      else wish.tries = []
  }
  /** A record of his was changed or deleted. */
  hearsOfChange(wish: Wish) {
    wish.isRemoved = wish.isDone && !this.records.some(([, other]) => other === wish)
  }

  /** Answers a question that comes while he saves something. */
  answer({ message = '' }: ConfirmOptions, saving: Wish) {
    const unanswered = this.wishes.filter(({ isUnanswered }) => isUnanswered)
    this.#isAskedInVain ||= !unanswered.length
    if (message.includes('是否仍要提交')) {
      if (!this.#finds(saving)) return 'confirm'
      this.#knows(saving)
      return 'cancel'
    }
    const isMeant = saving.tries.length > 1 && mayBe(message, saving)
    const meant = isMeant ? saving : unanswered.find((wish) => mayBe(message, wish))
    if (meant) meant.isUnanswered = false
    if (isMeant) return 'confirm'
    const other = this.open.find((wish) => wish !== saving && mayBe(message, wish))
    if (other) this.#knows(other)
    return 'cancel'
  }

  /** What is wrong in the end. */
  get complaint() {
    const isWrong = (more: number) =>
      this.wishes.some((wish) => {
        const { records, wishes } = this.#equal(wish)
        return (records.length - wishes.length) * more > 0
      })
    return [
      ...(this.open.length ? ['never saved'] : []),
      ...(isWrong(1) ? ['doubled'] : []),
      ...(isWrong(-1) ? ['lost'] : []),
      ...(this.#isAskedInVain ? ['asked in vain'] : []),
    ].join(', ')
  }
}

/** Whether something that was sent is like the record in a question, and was sent when that was entered. */
function mayBe(message: string, { content, tries, form }: Wish) {
  const [, amount = content.amount] = /[¥加（](\d+)(?!\d*「)/.exec(message) ?? []
  const [, number] = /(\d+)「/.exec(message) ?? [] // each item's ends with its id
  const [date = content.date] = /\d{4}-\d\d-\d\d/.exec(message) ?? []
  const [, time] = /已于(.+?)保存/.exec(message) ?? []
  const isThen = (moment: number) => !time || Math.abs(moment - readTime(`2027-${time}`)!) < TWO_MINUTES
  const isThis = !number || [...form.matchAll(/"id":"(\d+)"/g)].some(([, id]) => number.endsWith(id!))
  return (
    isThis &&
    message.includes(content.name) &&
    amount === content.amount &&
    date === content.date &&
    tries.flat().some(isThen)
  )
}
