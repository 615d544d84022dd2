import type { Plugin } from 'vite'

type Hook = (server: unknown) => Promise<void>

/**
 * Says in one line that the app runs already in this folder, and where. Vite's own plugin finds that out, but ends with a
 * stack trace.
 */
export const oneStart = (): Plugin => ({
  name: 'one-start',
  apply: 'serve',
  configResolved({ plugins }) {
    const lock = plugins.find(({ name }) => name === 'vite:command-lock') as Record<string, Hook> | undefined
    if (!lock) return
    for (const step of ['configureServer', 'configurePreviewServer']) {
      const begin = lock[step]!
      lock[step] = (server) =>
        begin(server).catch((error: Error) => {
          const [where] = /( at \S+)? \(PID \d+\)/.exec(error.message) ?? []
          if (!where) throw error
          console.error(`The app of this folder runs already${where}`)
          process.exit(1)
        })
    }
  },
})
