import { registerPlugin } from '@capacitor/core'

/** Our native plug-in on Android. Without it, and in browsers, its calls fail with the code "UNIMPLEMENTED". */
export const shareModule = registerPlugin<ShareModule>('ShareModule')

interface ShareModule {
  isAppInstall(app: { packageName: string }): Promise<{ value: boolean }>
  /** Opens another app with pictures from the phone's album. */
  shareTargetApp(share: { packageName: string; urls: string[] }): Promise<void>
}
