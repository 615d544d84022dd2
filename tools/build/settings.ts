import { createPublicKey } from 'node:crypto'
import { existsSync, readFileSync, readdirSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { parseEnv } from 'node:util'
import { type Plugin, loadEnv } from 'vite'
import { servers } from '../../src/configs/server-names.ts'

type Settings = Record<string, string | undefined>

const settingNames = readFileSync('src/env.d.ts', 'utf8').match(/VITE_\w+/g)!
const serverNames = [...new Set(Object.values(servers).flatMap((names) => Object.values(names)))]
/** What the app asks at its own address, where a sandbox answers, unless a setting names another one. */
export const neededServers = serverNames.filter((name) => name.endsWith('/production'))
export const neededAddresses = [
  'VITE_UPLOAD_URL',
  'VITE_FILES_URL',
  'VITE_AGREEMENT_URL',
  'VITE_PRIVACY_URL',
  'VITE_HELP_URL',
  'VITE_ROLE_TUTORIAL_URL',
  'VITE_RELEASE_NOTES_URL',
  'VITE_CANCELLATION_URL',
  'VITE_NEW_SHOP_URL',
]

/** The number of letters by which two names differ. */
function distance(one: string, other: string) {
  let row = Array.from({ length: other.length + 1 }, (_, at) => at)
  for (const [from, letter] of [...one].entries())
    row = row.reduce<number[]>(
      (next, above, at) => [
        ...next,
        at ? Math.min(above + 1, next[at - 1]! + 1, row[at - 1]! + Number(other[at - 1] !== letter)) : from + 1,
      ],
      [],
    )
  return row.at(-1)!
}
const nearest = (name: string, names: string[]) =>
  names.toSorted((one, other) => distance(name, one) - distance(name, other))[0]!

function wrongAddress(text: string, isBase: boolean) {
  if (!/^https?:\/\/[^/\s]+\S*$/.test(text) || !URL.canParse(text))
    return `"${text}" is no address, such as "https://api.example"`
  return isBase && text.endsWith('/') ? `"${text}" must not end with "/"` : undefined
}

function wrongServers(text: string) {
  let given: unknown
  try {
    given = JSON.parse(text)
  } catch {
    return ['is no JSON, such as {"api/production": "https://api.example"}']
  }
  if (Object.prototype.toString.call(given) !== '[object Object]') return ['holds no names with addresses']
  return Object.entries(given as object).flatMap(([name, address]) =>
    serverNames.includes(name)
      ? (wrongAddress(String(address), true) ?? [])
      : `doesn't know "${name}"; is "${nearest(name, serverNames)}" meant?`,
  )
}
function isPublicKey(text: string) {
  try {
    return createPublicKey({ key: Buffer.from(text, 'base64'), format: 'der', type: 'spki' }).type === 'public'
  } catch {
    return false
  }
}

/** What is wrong with the settings, each in a line that begins with the setting's name. */
export function mistakesIn(settings: Settings): string[] {
  const found = Object.entries(settings).flatMap(([name, text]): [string, string | undefined][] => {
    if (!text || name === 'VITE_USER_NODE_ENV') return [] // the latter is Vite's own note of a NODE_ENV in a file
    if (!settingNames.includes(name)) return [[name, `doesn't exist; is "${nearest(name, settingNames)}" meant?`]]
    if (name === 'VITE_SERVERS') return wrongServers(text).map((mistake) => [name, mistake])
    if (name === 'VITE_FILES_URL')
      return text
        .split(/[\s,]+/)
        .filter(Boolean)
        .map((address) => [name, wrongAddress(address, true)])
    if (name === 'VITE_UPDATE_KEY')
      return isPublicKey(text) ? [] : [[name, 'is no public key: set that of the installed apps']]
    return /^VITE_\w+_URL$/.test(name) ? [[name, wrongAddress(text, false)]] : []
  })
  return found.flatMap(([name, mistake]) => (mistake ? `${name}: ${mistake}` : []))
}

/**
 * The settings of which a file loses a part: there "#" begins a comment, and "$" the name of another variable. A byte order
 * mark, which some editors write, makes the first one part of another name.
 */
export function lossesIn(file: string): string[] {
  const read = parseEnv(file)
  const whole = parseEnv(file.replace(/^\uFEFF/, '').replace(/(?<=\S)#(?! )/g, '\0'))
  return Object.keys(whole).flatMap((name) => {
    if (!name.startsWith('VITE_')) return []
    if (!(name in read))
      return `${name}: is hidden by the byte order mark before it; save the file as UTF-8 without one`
    if (whole[name]?.replaceAll('\0', '#') !== read[name])
      return `${name}: ends before its "#"; put the value in quotes`
    const [, variable] = /(?<!\\)\$\{?([a-z_]\w*)/i.exec(read[name]!) ?? []
    return variable && !(variable in { ...process.env, ...read })
      ? `${name}: loses "$${variable}"; write "\\$${variable}"`
      : []
  })
}

/** The settings without an address. Phones refuse those that are not encrypted. */
export function missingAddresses(settings: Settings): string[] {
  const isAddress = (text?: string) => !!text?.startsWith('https://')
  const given: Record<string, string> = JSON.parse(settings.VITE_SERVERS || '{}')
  return [
    ...neededServers.filter((name) => !isAddress(given[name])).map((name) => `VITE_SERVERS: "${name}"`),
    ...neededAddresses.filter((name) => !isAddress(settings[name])),
  ]
}

/** The `VITE_SERVERS` of a finished build, as its scripts have them: the settings may have changed since. */
export function serversOf(folder: string) {
  const scripts = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter((path) => path.endsWith('.js'))
  for (const path of scripts) {
    const [, , servers] = /\bVITE_SERVERS:(["'`])(.+?)\1/s.exec(readFileSync(join(folder, path), 'utf8')) ?? []
    if (servers) return servers
  }
}

/** Checks the settings before anything is built or started with them. */
export const checkedSettings = (): Plugin => ({
  name: 'checked-settings',
  config({ root = process.cwd() }, { command, isPreview, mode }) {
    if (isPreview) return // it shows what was built
    /** Ends a build with some lines: a thrown error would bury them in the builder's stack. Who starts the app reads them. */
    function stopIf(lines: string[], heading: string) {
      if (!lines.length) return
      console.error([heading, ...lines].join('\n'))
      if (command === 'build') process.exit(1)
    }
    const settings = loadEnv(mode, root)
    const file = resolve(root, '.env.local')
    const losses = existsSync(file) ? lossesIn(readFileSync(file, 'utf8')) : []
    stopIf([...losses, ...mistakesIn(settings)], 'These settings are wrong (docs/settings.md describes them):')
    if (mode === 'phone')
      stopIf(
        missingAddresses(settings),
        'Nobody answers on a phone itself: these settings need an address with https (docs/settings.md describes them).',
      )
  },
})
