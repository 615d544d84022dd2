import type { Merchant } from './merchant.ts'
import type { Employee } from './organisation.ts'
import type { World } from './world.ts'

/** The request's world, and the signed-in user with his merchant. */
export interface Context {
  world: World
  merchant: Merchant
  user: Employee
  token: string
}
/** A user whose rights are checked. */
export type Asker = Pick<Context, 'merchant' | 'user'>

/** An error that is sent to the client as a refusal with a message; some have data, too. */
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
