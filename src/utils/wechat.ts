import { inContainer } from '@/device/container'
import { shareInBrowser } from '@/device/share'
import { wechat } from '@/device/wechat'
import { showToast } from './toast'

/** Shares a link in a WeChat chat. Browsers open their own share sheet instead. */
export async function shareWechatLink(title: string, url: string, summary: string, picture: string) {
  try {
    if (inContainer()) await wechat.shareLink({ title, url, summary, picture })
    else await shareInBrowser({ title, url, text: summary }, { content: '是否分享链接？', confirmText: '分享' })
    showToast({ message: '分享成功', type: 'success' })
  } catch (error) {
    if ((error as Error).name === 'AbortError') return // the user has changed his mind
    console.error(error)
    showToast({ message: '分享失败', type: 'warning' })
  }
}

/** Opens a mini-program in WeChat. Without WeChat nothing happens. */
export const launchWxMiniProgram = (id: string, path?: string) =>
  wechat.launchMiniProgram({ id, path }).catch(console.error)

const obstacles: Record<string, string> = {
  '-100': '未安装微信，请先安装微信后分享',
  UNIMPLEMENTED: '请在手机上使用微信分享',
}
/**
 * Shares a card in a WeChat chat that opens a page of a mini-program, and answers whether that was done. Obstacles are
 * reported to the user, but not that he has cancelled himself.
 */
export async function shareCard({ picture, ...card }: Parameters<typeof wechat.shareMiniProgram>[0]) {
  try {
    await wechat.shareMiniProgram({ ...card, picture: picture && new URL(picture, location.href).href })
    return true
  } catch (error) {
    console.error(error)
    const message = obstacles[(error as { code?: string }).code ?? '']
    if (message) showToast({ message })
    return false
  }
}
