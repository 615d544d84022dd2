import { execFile, spawn } from 'node:child_process'
import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { promisify } from 'node:util'
import { expect, onTestFinished, test } from 'vitest'

test('who starts the app twice in a folder reads where it runs, and nothing else', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'start-'))
  onTestFinished(() => rm(folder, { recursive: true }))
  const plugin = JSON.stringify(fileURLToPath(new URL('one-start.ts', import.meta.url)))
  await writeFile(
    join(folder, 'vite.config.mjs'),
    `import { oneStart } from ${plugin}\nexport default { plugins: [oneStart()], server: { host: '127.0.0.1' } }`,
  )
  const command = ['node_modules/vite/bin/vite.js', folder]
  const env = { ...process.env, NO_COLOR: '1' }
  const first = spawn(process.execPath, command, { env })
  onTestFinished(() => void first.kill())
  const address = await new Promise((done) => {
    let text = ''
    first.stdout.on('data', (part) => {
      text += part
      const [found] = /http:\S+/.exec(text) ?? []
      if (found) done(found)
    })
  })
  await expect(promisify(execFile)(process.execPath, command, { env })).rejects.toMatchObject({
    code: 1,
    stdout: '',
    stderr: `The app of this folder runs already at ${address as string} (PID ${first.pid})\n`,
  })
})
