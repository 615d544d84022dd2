import { registerPlugin } from '@capacitor/core'

/** The vendor's native plug-in. Without it, and in browsers, its calls fail with the code "UNIMPLEMENTED", on a phone without the app with "-100". */
export const wechat = registerPlugin<Wechat>('Wechat')

interface Wechat {
  /** Sends a card with a link to a chat that the user chooses. */
  shareLink(card: { title: string; url: string; summary: string; picture: string }): Promise<void>
  /** Sends a card that opens a mini-program, or `url` if WeChat is too old for that. */
  shareMiniProgram(card: { title: string; picture: string; id: string; path: string; url: string }): Promise<void>
  /** Opens a mini-program, at its first page unless a path is given. */
  launchMiniProgram(target: { id: string; path?: string }): Promise<void>
}
