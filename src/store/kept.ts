import { type Ref, shallowRef } from 'vue'
import { storage } from '@/device/storage'
import { isRecord } from '@/utils/is-record'
import { session } from '@/utils/request/session'
import type { ApiResponse } from '@/utils/request/types'

export type Kept<Value> = Ref<Value> & {
  /** Sets the value and stores a copy on the phone. */
  keep(value: Value): void
  /** Goes back to the initial value and deletes the copy. */
  forget(): void
  /** Takes the stored copy, unless `expired` says no or the value has changed meanwhile. */
  restore(expired: () => boolean): Promise<void>
  /** Whether neither the server nor the phone has given a value yet. */
  isMissing(): boolean
}

/**
 * A copy in the form that this build of the app reads: an older one may have stored it without some fields, or as something
 * else.
 */
export function inForm<Value>(copy: unknown, initial: Value): Value
export function inForm(copy: unknown, initial: unknown): unknown {
  if (isRecord(initial)) {
    if (!isRecord(copy)) return initial
    // Texts may be missing, lists not.
    const needed = Object.entries(initial).filter(([key, one]) => key in copy || typeof one === 'object')
    return { ...copy, ...Object.fromEntries(needed.map(([key, one]) => [key, inForm(copy[key], one)])) }
  }
  if (Array.isArray(initial)) return Array.isArray(copy) ? copy.filter((one) => one !== null) : initial
  return typeof copy === 'object' ? initial : copy
}

/** A value of a store with a copy on the phone, which the next start of the app begins with. */
export function kept<Value>(key: string, initial: Value): Kept<Value> {
  const current: Ref<Value> = shallowRef(initial)
  return Object.assign(current, {
    keep(value: Value) {
      current.value = value
      storage.setStorage(key, value).catch(console.error)
    },
    forget() {
      current.value = initial
      storage.removeStorage(key).catch(console.error)
    },
    async restore(expired: () => boolean) {
      const before = current.value
      const copy = await storage.getStorage<Value>(key).catch(console.error)
      if (copy !== undefined && current.value === before && !expired()) current.value = inForm(copy, initial)
    },
    isMissing: () => current.value === initial,
  })
}

/** In ms: after a failure the server is asked again for what is still missing, and after twice as long the next time. */
const FIRST_PAUSE = 5000

/**
 * Creates a function that loads shared data: what is missing is first taken from the stored copies, then the server's
 * answer is passed to `take`, unless that to a newer request is there already or the session has ended. Resolves with the
 * server's answer; undefined if it failed or was empty. Pages can't be used without a value, so after a failure it asks
 * until there is one.
 */
export function loadWithCopy<Data>(
  copies: Pick<Kept<unknown>, 'restore' | 'isMissing'>[],
  ask: (services: typeof import('./services')) => Promise<ApiResponse<Data>>,
  take: (data: Data) => void,
) {
  let requests = 0
  /** The latest request whose answer was taken. On a bad line a newer one may get none. */
  let answered = 0
  let pause = FIRST_PAUSE
  let timer: ReturnType<typeof setTimeout>
  function askAgain() {
    if (!copies.some((copy) => copy.isMissing())) return
    pause *= 2
    void load(true)
  }
  async function load(quiet?: boolean): Promise<ApiResponse<Data> | undefined> {
    const request = ++requests
    const number = session.number()
    const ended = () => number !== session.number()
    try {
      await Promise.all(copies.map((copy) => copy.isMissing() && copy.restore(ended)))
      const services = await import('./services')
      if (ended()) return
      const answer = await (quiet ? services.quietly(() => ask(services)) : ask(services))
      pause = FIRST_PAUSE
      if (answer.code === 200) {
        if (answer.data == null) return
        if (request > answered && !ended()) {
          answered = request
          take(answer.data)
        }
      }
      return answer
    } catch (error) {
      console.error(error)
      clearTimeout(timer)
      timer = setTimeout(() => ended() || askAgain(), pause)
    }
  }
  /** Drops the answers of running requests, because the store has newer values. */
  load.outdate = () => void (answered = requests)
  return load
}
