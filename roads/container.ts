import type { Page } from 'playwright-core'

/** The functions of the phone's plug-ins that the stand-in has. Other plug-ins are missing. */
const plugins = {
  App: [],
  Badge: ['checkPermissions', 'set'],
  CapacitorHttp: ['request'],
  Device: ['getInfo', 'getId'],
  Filesystem: ['writeFile', 'readFile', 'deleteFile', 'getUri', 'readdir', 'rmdir'],
  CapgoInAppBrowser: [
    'clearAllBrowsingData',
    'openWebView',
    'executeScript',
    'show',
    'hide',
    'sendToBack',
    'bringToFront',
    'close',
  ],
  PushNotifications: ['requestPermissions', 'register'],
  ScreenOrientation: ['lock'],
  SecureStorage: ['internalGetItem', 'internalSetItem', 'internalRemoveItem'],
  WebView: ['getServerBasePath', 'setServerBasePath', 'persistServerBasePath'],
}
const VERSIONS = 'NoCloud/ionic_built_snapshots'

interface Options {
  id: string
  path: string
  prefixedKey: string
  data: string
  encoding?: string
  recursive?: boolean
  orientation?: string
}
interface WebView {
  url: string
  x: number
  y: number
  width: number
  height: number
  /** It begins without the cookies of those before it. */
  clearCookiesOnOpen: boolean
  /** What the app has done with it. */
  steps: string[]
}

const refuse = (reason: string) => {
  throw new Error(reason)
}
const text = (value: unknown, name: string) => (typeof value === 'string' ? value : refuse(`${name} must be a text`))

/**
 * From its next start on the app runs as on an Android phone that has it installed, without a push service. What one of
 * the two systems refuses is refused, and what would end the app closes its page.
 */
export async function install(phone: Page) {
  const files = new Map<string, string>()
  const secrets = new Map<string, string>()
  const webViews: WebView[] = []
  /** Where the app runs from, and the folder in which its container looks for it at every start. */
  const runs = { from: 'public', always: '' }
  const filesIn = (folder: string) => [...files.keys()].filter((file) => file.startsWith(`${folder}/`))
  const existing = (path: string) => (files.has(path) ? path : refuse(`no file ${path}`))
  const filled = (path: string) => (filesIn(path).length ? filesIn(path) : refuse(`no folder ${path}`))
  const endApp = (reason: string) => void phone.close({ reason: `the app has ended: ${reason}` })

  const step = (name: string) => (options: Options) =>
    void (webViews[Number(options.id)] ?? refuse('WebView is not initialized')).steps.push(name)
  const answers: Record<string, (options: Options) => unknown> = {
    getInfo: () => ({ platform: 'android', model: 'Test', manufacturer: 'Test', osVersion: '15' }),
    getId: () => ({ identifier: 'test' }),
    checkPermissions: () => ({ display: 'granted' }),
    requestPermissions: () => ({ receive: 'granted' }),
    register: () => endApp('it has no push service'),
    lock: ({ orientation }) => void text(orientation, 'orientation'),

    writeFile({ path, data, encoding, recursive }) {
      if (!encoding) atob(text(data, 'data'))
      if (!recursive) filled(path.replace(/\/?[^/]*$/, ''))
      files.set(path, text(data, 'data'))
      return { uri: `file:///data/${path}` }
    },
    readFile: ({ path }) => ({ data: files.get(existing(path)) }),
    deleteFile: ({ path }) => void files.delete(existing(path)),
    readdir: ({ path }) => ({
      files: [...new Set(filled(path).map((file) => file.slice(path.length + 1).split('/')[0]!))].map((name) => ({
        name,
      })),
    }),
    rmdir({ path, recursive }) {
      if (!recursive) refuse('the folder is not empty')
      for (const file of filled(path)) files.delete(file)
    },
    getUri: ({ path }) => ({ uri: `file:///data/${path}` }),

    internalGetItem: ({ prefixedKey }) => ({ data: secrets.get(text(prefixedKey, 'prefixedKey')) ?? null }),
    internalSetItem: ({ prefixedKey, data }) => void secrets.set(text(prefixedKey, 'prefixedKey'), text(data, 'data')),
    internalRemoveItem: ({ prefixedKey }) => ({ success: secrets.delete(text(prefixedKey, 'prefixedKey')) }),

    setServerBasePath: ({ path }) => void (runs.from = path),
    getServerBasePath: () => ({ path: runs.from }),
    // An Android phone keeps the whole path, an iPhone only its last part.
    persistServerBasePath() {
      runs.always = `${VERSIONS}/${runs.from.split('/').at(-1)}`
      if (!filesIn(runs.always).length) endApp(`at every start it looks for ${runs.always}`)
    },

    openWebView(options) {
      const { url, x, y, width, height, clearCookiesOnOpen } = options as unknown as WebView
      if (![x, y, width, height].every(Number.isInteger)) refuse('place and size must be whole numbers')
      const webView = { url: text(url, 'url'), x, y, width, height, clearCookiesOnOpen, steps: [] }
      return { id: `${webViews.push(webView) - 1}` }
    },
    executeScript: step('script'),
    ...Object.fromEntries(['show', 'hide', 'sendToBack', 'bringToFront', 'close'].map((name) => [name, step(name)])),
  }
  await phone.exposeFunction('callPhone', (method: string, options: Options) => answers[method]?.(options))
  await phone.addInitScript((plugins) => {
    type Hear = (event: unknown) => void
    const listeners: Record<string, Hear> = {}
    const callPhone = (window as unknown as { callPhone: (method: string, options: unknown) => Promise<unknown> })
      .callPhone
    interface Call {
      url: string
      method: string
      headers: Record<string, string>
      data?: string
      connectTimeout: number
      readTimeout: number
    }
    /** The phone's own way to the servers; a test changes the answers as it does those for pages. */
    async function request({ url, method, headers, data, connectTimeout, readTimeout }: Call) {
      if (![connectTimeout, readTimeout].every(Number.isInteger)) throw new Error('times must be whole numbers')
      const { Connection, ...others } = headers
      if (Connection !== 'close') throw new Error('the next call could be sent twice')
      const body = new Headers(others).has('content-type') ? data : undefined // is not sent without its kind
      const answer = await fetch(url, { method, headers: others, body })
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
  return {
    files,
    runs,
    webViews,
    /** Ends the app and starts it anew, from where the container looks for it. */
    async restart() {
      runs.from = runs.always ? `/data/${runs.always}` : 'public'
      await phone.reload()
    },
  }
}
