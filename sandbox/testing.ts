import { createSandbox } from './app'
import { password } from './constants/sign-in'

/** Calls an operation as a signed-in user. The answer's type isn't checked. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export type Ask = (path: string, body?: object) => Promise<{ code: number; msg: string; data: any }>

/** Returns a function that signs users in. Without an app they share a new sandbox. */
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
/** For tests that need only the `data` of answers. */
export const answersTo = (ask: Ask) => async (path: string, body?: object) => (await ask(path, body)).data
