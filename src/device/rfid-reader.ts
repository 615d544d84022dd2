import { type PluginListenerHandle, registerPlugin } from '@capacitor/core'
import { createQueue } from '@/shell/queue'

/** The native plug-in of handhelds that read tags by radio. */
export interface RfidReaderPlugin {
  /** Stops whatever the reader is doing. */
  overScan(): Promise<void>
  initUHF(): Promise<void>
  readTag(): Promise<void>
  stopInventory(): Promise<void>
  /** Reports the tags in reach, each of them repeatedly. */
  addListener(event: 'callback', callback: (report: { dataList?: string[] }) => void): Promise<PluginListenerHandle>
  addListener(event: 'initFail', callback: (reason: unknown) => void): Promise<PluginListenerHandle>
}

interface ReaderReports {
  read: (tags: string[]) => void
  /** The reader failed. */
  failed: () => void
  /** The user has pressed the trigger and let it go. */
  pulled: () => void
}

/** Handhelds send their trigger as a function key, or as a key without a name. */
const isTrigger = ({ key }: KeyboardEvent) => key === 'Unidentified' || /^F\d+$/.test(key)
function listenToTrigger(pulled: () => void): PluginListenerHandle {
  const onKeyUp = (event: KeyboardEvent) => isTrigger(event) && pulled()
  document.addEventListener('keyup', onKeyUp)
  return { remove: async () => document.removeEventListener('keyup', onKeyUp) }
}

/**
 * The functions for reading tags. They run one after the other, so that a reader that is closed while it starts is
 * closed afterwards.
 */
export function rfidReaderOf(plugin: RfidReaderPlugin, pause = 1000) {
  const inTurn = createQueue()
  let listeners: PluginListenerHandle[] = []
  const stopListening = () => Promise.all(listeners.splice(0).map((listener) => listener.remove()))

  return {
    /** Rejects if there is no reader. */
    open: ({ read, failed, pulled }: ReaderReports) =>
      inTurn(async () => {
        await stopListening()
        listeners = [listenToTrigger(pulled)]
        await plugin.overScan()
        listeners.push(
          await plugin.addListener('callback', ({ dataList }) => read(dataList ?? [])),
          await plugin.addListener('initFail', failed),
        )
        await new Promise((done) => setTimeout(done, pause)) // the reader needs a pause before it can start again
        await plugin.initUHF()
      }),
    /** Does nothing if the reader has been closed meanwhile. */
    start: () => inTurn(async () => void (listeners.length && (await plugin.readTag()))),
    /** After this nothing more is read. */
    stop: () => inTurn(() => plugin.stopInventory()),
    close: () =>
      inTurn(async () => {
        await stopListening()
        await plugin.stopInventory().finally(() => plugin.overScan())
      }),
  }
}

/** Development has a stand-in. Everywhere else, where the plug-in is missing, its calls reject with the code "UNIMPLEMENTED". */
export const rfidReader = rfidReaderOf(
  registerPlugin<RfidReaderPlugin>(
    'RfidModule',
    import.meta.env.DEV ? { web: async () => new (await import('./rfid-reader.web')).RfidReaderWeb() } : {},
  ),
)
