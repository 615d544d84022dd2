/** A server's answer after a success. */
export const ok = <Data>(data: Data) => ({ code: 200, msg: '', data })
