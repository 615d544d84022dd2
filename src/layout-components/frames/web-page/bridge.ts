import { GlobalEvents } from '@/configs/events'
import { openInBrowser } from '@/device/browser'
import type { WebFunction } from '@/device/web-host'
import { dispatchRefreshEvent } from '@/hooks/refresh-event'
import { fenOrderFields } from '@/models/order/sources'
import { type Page, bus, closePage, openAddress, openPage, openPages } from '@/shell'
import { ignoreForeignTaps } from '@/shell/foreign-taps'
import { useUserStore } from '@/store/user'
import { setClipboardData } from '@/utils/clipboard'
import { isOwnAddress, isWebAddress, withoutToken } from '@/utils/own-address'
import { savePhotosAndVideos } from '@/utils/save-media'
import { mpaasScan } from '@/utils/scan'
import { fetchPictures, shareAndDrop } from '@/utils/share-pictures'
import { showToast } from '@/utils/toast'
import { shareWechatLink } from '@/utils/wechat'
import { changedNames } from './changed-names'

/** A message of a web page: `event` names the action, the other keys depend on it and have to be checked. */
export type WebMessage = Record<string, unknown>

interface Context {
  page: Page
  /** The user's token, which stands in the web page's address. */
  token: string
  /** The web page may not open a browser, nor pages that the back key can't leave. */
  reduced?: boolean
  /** Calls a function of the web page that has sent the message. */
  reply: (name: WebFunction, text: string) => void
  pay: (order: string, over: () => void) => void
}

const text = (value: unknown) => (typeof value === 'string' ? value : '')
const texts = (value: unknown) =>
  Array.isArray(value) ? value.filter((item): item is string => typeof item === 'string') : []
/** What others will read. With its own address a web page would hand them the user's token. */
const forOthers = (value: unknown, { token }: Context) => withoutToken(text(value), token)
const count = (value: unknown) => Math.max(1, Math.trunc(Number(value)) || 1)

function push({ url, bgColor, disableGesturePop }: WebMessage, { reduced }: Context) {
  const address = text(url).trim()
  if (!address) return
  if (!isWebAddress(address)) return openAddress(address, fenOrderFields)
  // Inside the app a page of others would get the camera without a question.
  if (!isOwnAddress(address)) return reduced ? undefined : openInBrowser(address)
  const locked = disableGesturePop === true && !reduced
  return openPage(`pages/webview/webview${locked ? '-gesture-disabled' : ''}`, {
    url: address,
    bgColor: text(bgColor) || undefined,
  })
}

async function sharePictures(addresses: string[], content: string) {
  const files = await fetchPictures(addresses, { message: '保存中' })
  if (await shareAndDrop(files, undefined, content)) showToast({ message: '分享成功', type: 'success' })
}

const actions: Record<string, (message: WebMessage, context: Context) => unknown> = {
  Push: push,
  Pop: ({ delta }, { page }) => closePage(page, count(delta)),
  async PopToHomeAndPush(message, context) {
    await closePage(context.page, openPages().length - 1)
    if (!openPages().includes(context.page)) await push(message, context)
  },
  CopyContentToPastedboard: ({ content }, context) => setClipboardData(forOthers(content, context)),
  AppUpdateElement(message) {
    const page = text(message.page)
    if (page === 'refresh_distribution_state') return useUserStore().getUserDistribution()
    bus.emit(GlobalEvents.UPDATE_EVENT, message)
    if (Object.hasOwn(changedNames, page)) dispatchRefreshEvent(changedNames[page]!)
  },
  async ScanQR(_, { reply }) {
    const code = await mpaasScan()
    if (code) reply('setScanQRResult', code)
  },
  SavePhotos: ({ photos }) => savePhotosAndVideos(texts(photos), []),
  SavePhotosAndVideos: ({ photos, videos }) => savePhotosAndVideos(texts(photos), texts(videos)),
  OnekeyShare: ({ title, url, content, pic_url }, context) =>
    shareWechatLink(text(title), forOthers(url, context), forOthers(content, context), text(pic_url)),
  SharePictures: ({ pictures, content }, context) =>
    Array.isArray(pictures) && sharePictures(texts(pictures), forOthers(content, context)),
  AliPay: ({ info }, { reply, pay }) => pay(text(info), () => reply('setPayResult', '')),
  OpenUrl: ({ url }, { reduced }) => !reduced && isWebAddress(text(url)) && openInBrowser(text(url)),
}

/** Executes a message of a web page. Pages of other hosts may only close themselves. */
export async function handleWebMessage(data: unknown, origin: string, context: Context) {
  const message: WebMessage | undefined = Array.isArray(data) ? data[0] : undefined
  const event = text(message?.event)
  if (!message || !Object.hasOwn(actions, event)) return
  const isOwn = isOwnAddress(origin)
  if (!isOwn) {
    if (event !== 'Pop') return console.warn(`${event} refused to ${origin}`)
    ignoreForeignTaps()
  }
  try {
    await actions[event]!(isOwn ? message : {}, context)
  } catch (error) {
    console.error(`the web page's ${event} failed`, error)
  }
}
