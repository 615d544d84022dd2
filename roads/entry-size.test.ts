import { readFileSync, readdirSync } from 'node:fs'
import { rm } from 'node:fs/promises'
import { join } from 'node:path'
import { gzipSync } from 'node:zlib'
import { expect, onTestFinished, test } from 'vitest'
import { build, newFolder } from './build'

test('the start script stays small, and the scripts of a page are known before it opens', async () => {
  const folder = await newFolder()
  onTestFinished(() => rm(folder, { recursive: true }))
  await build(folder, { NODE_ENV: 'production' }, '--manifest')
  const read = (path: string) => readFileSync(join(folder, path))
  const chunks: Record<string, { file: string; isEntry?: boolean; imports?: string[] }> = JSON.parse(
    String(read('.vite/manifest.json')),
  )
  const first = new Set(Object.keys(chunks).filter((name) => chunks[name]!.isEntry))
  for (const name of first) for (const next of chunks[name]!.imports ?? []) first.add(next)
  const kilobytes = [...first].reduce((sum, name) => sum + gzipSync(read(chunks[name]!.file)).length, 0) / 1000
  console.log(`start script: ${kilobytes.toFixed(2)} kB`)
  expect(Object.keys(chunks).length).toBeGreaterThan(400)
  expect(kilobytes).toBeLessThan(63)

  // That file contains the names of all pages' files, so it changes with each page. Files that import it would change,
  // too, and phones would have to load them again.
  expect(Object.values(chunks).filter(({ imports }) => imports?.some((name) => chunks[name]!.isEntry))).toEqual([])

  const html = String(read('index.html'))
  const [, list] = /<link rel="page-scripts"[^>]* href="\/([^"]+)"/.exec(html) ?? []
  const scriptsOf: Record<string, string[]> = JSON.parse(String(read(list!)))
  const scripts = scriptsOf['pages/setting/features/features']!
  expect(readdirSync(folder, { recursive: true })).toEqual(
    expect.arrayContaining(scripts.map((address) => address.slice(1))),
  )
  expect(scripts.length).toBeGreaterThan(0)

  // The home tab is always shown first, so its script is requested together with the start script.
  const requested = [...html.matchAll(/<script type="module"[^>]* src="([^"]+)"/g)].map(([, address]) => address)
  expect(requested).toEqual(
    expect.arrayContaining([
      `/${chunks['src/pages/tab-pages/home/index.vue']!.file}`,
      ...scriptsOf['pages/tab-pages/home/index']!,
    ]),
  )
  // After one lost connection an iPhone's browser would never show the app again.
  expect(html).not.toMatch(/rel="(module)?preload"/)
})
