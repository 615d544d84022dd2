import { execFile } from 'node:child_process'
import { mkdtemp } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { promisify } from 'node:util'

export const root = new URL('..', import.meta.url).pathname
export const newFolder = () => mkdtemp(join(tmpdir(), 'roads-'))

/** Builds into a folder, beside what lies there and whatever else is being built. In a process of its own: tests run with development's Vue, whose compiler writes more. */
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
