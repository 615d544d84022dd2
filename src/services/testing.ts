/** What a server answers when all went well. */
export const ok = <Data>(data: Data) => ({ code: 200, msg: '', data })
