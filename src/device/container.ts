declare global {
  interface Window {
    /** The phone container puts it there before any script runs. */
    Capacitor?: { isNativePlatform(): boolean; getPlatform(): string }
  }
}

/** Whether the app runs as an installed phone app. Native plug-ins are imported only then, and only on
 *  demand: the start script stays small. */
export const inContainer = () => !!globalThis.window?.Capacitor?.isNativePlatform()
