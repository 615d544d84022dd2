import { KeepAwake } from '@capacitor-community/keep-awake'

/** Keeps the screen on until `allowSleep`. A phone that can't goes on without. */
export const keepAwake = () => KeepAwake.keepAwake().catch(console.info)
export const allowSleep = () => KeepAwake.allowSleep().catch(console.info)
