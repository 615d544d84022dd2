import { createSandbox } from './app'
import { password } from './constants/sign-in'

/** An operation as somebody who has signed in asks it. Each answers something else. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export type Ask = (path: string, body?: object) => Promise<{ code: number; msg: string; data: any }>

/** Lets people sign in to a sandbox, by default to a fresh one that they share. */
export function openSandbox(app = createSandbox({ isStrict: false })) {
  const post = async (path: string, body: object, token = '') =>
    (
      await app.request(`/api/${path}`, {
        method: 'POST',
        body: JSON.stringify(body),
        headers: { Authorization: `Bearer ${token}` },
      })
    ).json()
  return async (userName = 'boss', secret = password): Promise<Ask> => {
    const { data } = await post('Login/Login', { userName, password: secret })
    const { token } = (await post('Login/GetToken', data)).data
    return (path, body = {}) => post(path, body, token)
  }
}
/** For tests that only look at what is answered. */
export const answersTo = (ask: Ask) => async (path: string, body?: object) => (await ask(path, body)).data
