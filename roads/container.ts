import type { Page } from 'playwright-core'

/** The functions of the phone's plug-ins that the stand-in has. Other plug-ins are missing. */
const plugins = {
  App: [],
  Badge: ['set'],
  CapacitorHttp: ['request'],
  Device: ['getInfo', 'getId'],
  Filesystem: ['writeFile', 'readFile', 'deleteFile', 'getUri', 'readdir', 'rmdir'],
  PushNotifications: ['requestPermissions', 'register'],
  ScreenOrientation: ['lock'],
  SecureStorage: ['internalGetItem', 'internalSetItem', 'internalRemoveItem'],
  WebView: ['getServerBasePath', 'setServerBasePath', 'persistServerBasePath'],
}
type Entry = { path: string; prefixedKey: string; data: string }

/** From its next start the app runs as if it were installed on an Android phone. */
export async function install(phone: Page) {
  const files = new Map<string, string>()
  const secrets = new Map<string, string>()
  /**
   * `from`: the folder that the app runs from. `always`: the folder in which the container looks for the app at each
   * start.
   */
  const runs = { from: '/public', always: '' }
  const answers: Record<string, (options: Entry) => unknown> = {
    getInfo: () => ({ platform: 'android', model: 'Test', manufacturer: 'Test', osVersion: '15' }),
    getId: () => ({ identifier: 'test' }),
    requestPermissions: () => ({ receive: 'granted' }),
    writeFile: ({ path, data }) => (files.set(path, data), { uri: `file:///data/${path}` }),
    readFile({ path }) {
      if (!files.has(path)) throw new Error(`no file ${path}`)
      return { data: files.get(path) }
    },
    deleteFile: ({ path }) => void files.delete(path),
    readdir: ({ path }) => ({
      files: [
        ...new Set(
          [...files.keys()]
            .filter((file) => file.startsWith(`${path}/`))
            .map((file) => file.slice(path.length + 1).split('/')[0]!),
        ),
      ].map((name) => ({ name })),
    }),
    rmdir({ path }) {
      for (const file of files.keys()) if (file.startsWith(`${path}/`)) files.delete(file)
    },
    getUri: ({ path }) => ({ uri: `file:///data/${path}` }),
    internalGetItem: ({ prefixedKey }) => ({ data: secrets.get(prefixedKey) ?? null }),
    internalSetItem: ({ prefixedKey, data }) => void secrets.set(prefixedKey, data),
    internalRemoveItem: ({ prefixedKey }) => ({ success: secrets.delete(prefixedKey) }),
    setServerBasePath: ({ path }) => void (runs.from = path),
    getServerBasePath: () => ({ path: runs.from }),
    // iPhones keep only the last part of the path, Android phones the whole one.
    persistServerBasePath: () => void (runs.always = `NoCloud/ionic_built_snapshots/${runs.from.split('/').at(-1)}`),
  }
  await phone.exposeFunction('callPhone', (method: string, options: Entry) => answers[method]?.(options))
  await phone.addInitScript((plugins) => {
    type Hear = (event: unknown) => void
    const listeners: Record<string, Hear> = {}
    const callPhone = (window as unknown as { callPhone: (method: string, options: unknown) => Promise<unknown> })
      .callPhone
    /** Sends the requests of the installed app. Tests change the answers with `route`, as for pages. */
    async function request({
      url,
      method,
      headers,
      data,
    }: {
      url: string
      method: string
      headers: HeadersInit
      data?: string
    }) {
      const answer = await fetch(url, { method, headers, body: data })
      return { status: answer.status, data: await answer.text(), headers: Object.fromEntries(answer.headers) }
    }
    Object.assign(window, {
      androidBridge: {},
      Capacitor: {
        isNativePlatform: () => true,
        getPlatform: () => 'android',
        PluginHeaders: Object.entries(plugins).map(([name, methods]) => ({
          name,
          methods: [
            { name: 'addListener', rtype: 'callback' },
            ...methods.map((method) => ({ name: method, rtype: 'promise' })),
          ],
        })),
        nativePromise: (plugin: string, method: string, options: never) =>
          plugin === 'CapacitorHttp' ? request(options) : callPhone(method, options),
        async nativeCallback(_: string, __: string, { eventName }: { eventName: string }, hear: Hear) {
          listeners[eventName] = hear
          // A message that has started the app waits until the app listens.
          const waiting = sessionStorage.getItem(eventName)
          sessionStorage.removeItem(eventName)
          if (waiting) hear(JSON.parse(waiting))
          return eventName
        },
      },
      tellApp: (eventName: string, event: unknown) => listeners[eventName]!(event),
    })
  }, plugins)
  return { files, runs }
}
