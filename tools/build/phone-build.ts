import type { Plugin } from 'vite'
import { version } from '../../src/configs/version.ts'

/**
 * The build for phones, "npm run phone": in a folder of its own, from which the native projects copy it. That of the build
 * for browsers is emptied each time, and published.
 */
export const phoneBuild = (): Plugin => ({
  name: 'phone-build',
  apply: (_, { command, mode }) => command === 'build' && mode === 'phone',
  config: () => ({ build: { outDir: 'dist-phone' } }),
  /** Both native projects read it when they are built, as "Properties" and as a build configuration. */
  generateBundle() {
    const source = `MARKETING_VERSION = ${version.name}\nCURRENT_PROJECT_VERSION = ${version.code}\n`
    this.emitFile({ type: 'asset', fileName: 'version.xcconfig', source })
  },
})
