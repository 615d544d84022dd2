import type { Merchant } from './merchant.ts'
import type { Employee } from './organisation.ts'
import type { World } from './world.ts'

/** Who asks: `merchant` and `user` are those of the token that came with the request. */
export interface Context {
  world: World
  merchant: Merchant
  user: Employee
  token: string
}
/** As far as his rights go. */
export type Asker = Pick<Context, 'merchant' | 'user'>

/** The server says no: the client shows the message. A few refusals tell something all the same. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly code: number,
    readonly data: unknown = null,
  ) {
    super(message)
  }
}
export function refuse(message: string, code = 500): never {
  throw new Refusal(message, code)
}
