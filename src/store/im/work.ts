import { ensureConnected } from './link'
import { getUserDetail, initChannelUsers, initNotice, refreshOpenState } from './people'

// What the store begins once the chat is wanted.

export { disconnect } from './link'

/** Loads who the user is in the chat and what he has to read, and connects. What failed before is tried again. */
export async function init() {
  void initChannelUsers()
  void initNotice()
  void getUserDetail()
  refreshOpenState()
  await ensureConnected()
}
