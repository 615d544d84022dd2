import { type Plugin, loadEnv } from 'vite'
import { version } from '../../src/configs/version.ts'

/** What the app asks at its own address, where a sandbox answers, unless a setting names another one. */
export const neededServers = ['api', 'web', 'price', 'market', 'resale', 'dictionary'].map(
  (name) => `${name}/production`,
)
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

/** The settings without an address. Phones refuse those that are not encrypted. */
export function missingAddresses(settings: Record<string, string | undefined>): string[] {
  const isAddress = (text?: string) => !!text?.startsWith('https://')
  const servers: Record<string, string> = JSON.parse(settings.VITE_SERVERS || '{}')
  return [
    ...neededServers.filter((name) => !isAddress(servers[name])).map((name) => `VITE_SERVERS: "${name}"`),
    ...neededAddresses.filter((name) => !isAddress(settings[name])),
  ]
}

/** The build for phones, "npm run phone": in a folder of its own, from which the native projects copy it. */
export const phoneBuild = (): Plugin => ({
  name: 'phone-build',
  apply: (_, { command, mode }) => command === 'build' && mode === 'phone',
  config({ root = process.cwd() }, { mode }) {
    const missing = missingAddresses(loadEnv(mode, root))
    if (missing.length) {
      console.error(
        `Nobody answers on a phone itself: these settings need an address with https (README.md describes them).\n${missing.join('\n')}`,
      )
      process.exit(1) // a thrown error would bury the list in the builder's stack
    }
    return { build: { outDir: 'dist/phone' } }
  },
  /** Both native projects read it when they are built, as "Properties" and as a build configuration. */
  generateBundle() {
    const source = `MARKETING_VERSION = ${version.name}\nCURRENT_PROJECT_VERSION = ${version.code}\n`
    this.emitFile({ type: 'asset', fileName: 'version.xcconfig', source })
  },
})
