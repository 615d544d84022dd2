import { ConnectState } from '@/models/chat'
import { ensureConnected, getAllUnRead, getUltraUnRead } from './link'
import { getUserDetail, initChannelUsers, initNotice, refreshOpenState } from './people'
import { useImState } from './state'

// Loaded only when the chat is used.

export { disconnect } from './link'

/**
 * Loads the members, the notice and the user's profile, connects, and counts what is unread. Calling it again retries
 * what has failed.
 */
export async function init() {
  void initChannelUsers()
  void initNotice()
  void getUserDetail()
  refreshOpenState()
  if (useImState().connectState !== ConnectState.connected) return ensureConnected() // which counts by itself
  // This phone isn't told what the user has read on another one.
  void getAllUnRead()
  void getUltraUnRead()
}
