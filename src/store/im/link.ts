import { getRyKey } from '@/configs'
import { StorageTypes } from '@/configs/storage-keys'
import { setBadge } from '@/device/app'
import { messaging, needsKey } from '@/device/messaging'
import { storage } from '@/device/storage'
import {
  type VnxMessage,
  ConnectState,
  ConversationType,
  SuperTargetId,
  SuperUserId,
  isSaidIn,
  memberOf,
  placeOf,
} from '@/models/chat'
import { imService } from '@/services/im'
import { useUserStore } from '@/store/user'
import { useImState } from './state'
import { getSingleUser } from './people'

// The connection to the messaging service, and the messages that arrive.

const hearers = new Set<(message: VnxMessage) => void>()
/** Calls back for each new or changed message, also the user's own. Each view picks those that it shows. */
export function onChatMessage(hear: (message: VnxMessage) => void) {
  hearers.add(hear)
  return () => void hearers.delete(hear)
}
/** Passes a message to all listeners of `onChatMessage`. */
export const notifyChatViews = (message: VnxMessage) => hearers.forEach((hear) => hear(message))

/** Reports up to where the user has read. What a bad line takes no report of is reported again before the next count. */
async function reportReads() {
  const im = useImState()
  const { reads } = im
  for (const [targetId, time] of Object.entries(reads)) {
    if (im.reads !== reads) return // the user has signed out
    const report = messaging.markRead({ ...placeOf(targetId), time })
    await report.then(() => reads[targetId] === time && delete reads[targetId], console.info)
  }
}
async function countUnread(place: Parameters<typeof messaging.unread>[0]) {
  await reportReads()
  return messaging.unread(place).catch(console.info)
}
export async function getAllUnRead() {
  const answer = await countUnread({})
  if (!answer) return
  useImState().unread = answer.count
  await setBadge(answer.count).catch(console.info)
}
export async function getUltraUnRead() {
  const answer = await countUnread(placeOf(SuperTargetId))
  if (answer) useImState().superUnRead = answer.count
}

/** Counts the unread messages once for many that arrive together. */
function countSoon(count: () => Promise<void>) {
  let due = false
  return () => {
    if (due) return
    due = true
    setTimeout(() => {
      due = false
      void count()
    }, 50)
  }
}
const [countPrivate, countGroup] = [countSoon(getAllUnRead), countSoon(getUltraUnRead)]

function receive(message: VnxMessage) {
  const inGroup = isSaidIn(message, SuperTargetId)
  const isPrivate = message.conversationType === ConversationType.private
  if (message.senderUserId === SuperUserId) {
    const { userId } = memberOf(message)
    if (userId) void getSingleUser(userId)
    // The message is for the app, not for the user.
    if (isPrivate) return void messaging.markRead({ targetId: SuperUserId, time: message.sentTime }).catch(console.info)
  }
  if (!inGroup && !isPrivate) return
  notifyChatViews(message)
  if (inGroup) countGroup()
  else countPrivate()
}

async function tokenOf(fresh: boolean) {
  const kept = fresh ? undefined : await storage.getStorage<string>(StorageTypes.VNX_CHAT_TOKEN).catch(console.error)
  if (kept) return kept
  const { code, data } = await imService.getUserToken()
  return code === 200 ? data?.userToken : undefined
}

/** The number of the latest connection. A newer connection or a sign-out makes earlier ones invalid. */
let attempt = 0
/**
 * Whether a refused token was already replaced. If the new one is refused, too, the chat connects only when the user
 * opens it again.
 */
let renewed = false

export async function connect(fresh = false) {
  const im = useImState()
  const {
    sessionNumber,
    user: { userId },
  } = useUserStore()
  const thisAttempt = ++attempt
  const isCurrent = () => thisAttempt === attempt && sessionNumber === useUserStore().sessionNumber
  if (needsKey && !getRyKey()) return void (im.connectState = ConnectState.missing)
  im.connectState = ConnectState.connecting
  try {
    const token = await tokenOf(fresh)
    if (!isCurrent()) return
    if (!token) throw new Error('no chat token')
    im.token = token
    await storage.setStorage(StorageTypes.VNX_CHAT_TOKEN, token).catch(console.error)
    if (isCurrent()) await messaging.connect({ key: getRyKey(), token, userId })
  } catch (error) {
    console.info(error)
    if (!isCurrent()) return
    im.token = '' // so that the next attempt connects again
    im.connectState = (error as { code?: string }).code === 'UNIMPLEMENTED' ? ConnectState.missing : ConnectState.lost
  }
}

function followStatus({ status, refused }: { status: number; refused?: boolean }) {
  const im = useImState()
  if (!im.token) return
  im.connectState = status
  if (refused) {
    im.token = ''
    if (!renewed) void connect(true)
    renewed = true
  }
  if (status !== ConnectState.connected) return
  renewed = false
  void getAllUnRead()
  void getUltraUnRead()
}

let listening = false
let connecting: Promise<void> | undefined
/** Connects, unless that is done or impossible. Requests to the service wait for it. */
export function ensureConnected(): Promise<void> {
  const im = useImState()
  if (!listening) {
    listening = true
    const missing = () => {} // `connect` reports failures
    messaging.addListener('status', followStatus).catch(missing)
    messaging.addListener('message', ({ message }) => receive(message)).catch(missing)
    addEventListener('online', () => void ensureConnected())
  }
  // After the first connection the service reconnects by itself.
  const { user, hasPermission } = useUserStore()
  const may = user.userId && hasPermission('peer_group') // the network may come back after a sign-out
  if (may && !im.token && im.connectState === ConnectState.lost) connecting = connect(renewed)
  return connecting ?? Promise.resolve()
}

export async function disconnect() {
  attempt++
  renewed = false
  await messaging.disconnect().catch(console.info)
}
