import { ensureConnected } from './link'
import { getUserDetail, initChannelUsers, initNotice, refreshOpenState } from './people'

// Loaded only when the chat is used.

export { disconnect } from './link'

/** Loads the members, the notice and the user's profile, and connects. Calling it again retries what has failed. */
export async function init() {
  void initChannelUsers()
  void initNotice()
  void getUserDetail()
  refreshOpenState()
  await ensureConnected()
}
