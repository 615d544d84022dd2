import { execFile } from 'node:child_process'
import { mkdtemp } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { promisify } from 'node:util'

export const root = fileURLToPath(new URL('..', import.meta.url))
export const newFolder = () => mkdtemp(join(tmpdir(), 'roads-'))

/**
 * Builds the app into a folder. In a process of its own, because tests run with the development build of Vue, whose
 * compiler writes other code.
 */
export const build = (outDir: string, env: Record<string, string>, ...args: string[]) =>
  promisify(execFile)(
    process.execPath,
    [
      'node_modules/vite/bin/vite.js',
      'build',
      '--outDir',
      outDir,
      '--emptyOutDir',
      'false',
      '--logLevel',
      'error',
      '--bypass-lock',
      ...args,
    ],
    { cwd: root, env: { ...process.env, ...env } },
  )
