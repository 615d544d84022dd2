import { KeepAwake } from '@capacitor-community/keep-awake'

/** Keeps the screen on until `allowSleep`. If the phone can't do that, nothing happens. */
export const keepAwake = () => KeepAwake.keepAwake().catch(console.info)
export const allowSleep = () => KeepAwake.allowSleep().catch(console.info)
