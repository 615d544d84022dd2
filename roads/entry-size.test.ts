import { gzipSync } from 'node:zlib'
import { expect, test } from 'vitest'
import { build } from 'vite'

test('the start script stays small when every page is built, and the scripts of a page are known before it opens', async () => {
  Object.assign(process.env, { STUB_PAGES: '1', NODE_ENV: 'production' })
  const { output } = (await build({ configFile: 'vite.config.ts', build: { write: false }, logLevel: 'error' })) as Extract<Awaited<ReturnType<typeof build>>, { output: unknown }>
  const chunks = new Map(output.flatMap((file) => (file.type === 'chunk' ? [[file.fileName, file]] : [])))
  const first = new Set([...chunks.values()].filter((chunk) => chunk.isEntry).map((chunk) => chunk.fileName))
  for (const name of first) for (const next of chunks.get(name)!.imports) first.add(next)
  const kilobytes = [...first].reduce((sum, name) => sum + gzipSync(chunks.get(name)!.code).length, 0) / 1000
  console.log(`start script: ${kilobytes.toFixed(1)} kB`)
  expect(chunks.size).toBeGreaterThan(400)
  expect(kilobytes).toBeLessThan(60)

  const list = output.find(({ fileName }) => fileName.endsWith('.json'))
  const scripts: string[] = JSON.parse(list?.type === 'asset' ? String(list.source) : '{}')['pages/setting/features/features']
  expect(scripts.map((address) => chunks.has(address.slice(1)))).toContain(true)
})
