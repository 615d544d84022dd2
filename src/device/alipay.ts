import { registerPlugin } from '@capacitor/core'

/** The vendor's native plug-in. Without it, and in browsers, a payment fails with the code "UNIMPLEMENTED". */
export const alipay = registerPlugin<Alipay>('Alipay')

interface Alipay {
  /** The order's text comes from the payment server and is passed on as it is. */
  pay(payment: { order: string }): Promise<void>
}
