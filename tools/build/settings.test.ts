import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build } from 'vite'
import { expect, onTestFinished, test, vi } from 'vitest'
import { newKeys } from '../package.mjs'
import { lossesIn, missingAddresses, mistakesIn, neededAddresses, neededServers, serversOf } from './settings'

const ADDRESS = 'https://a.example'
const complete = {
  VITE_SERVERS: JSON.stringify(Object.fromEntries(neededServers.map((name) => [name, ADDRESS]))),
  ...Object.fromEntries(neededAddresses.map((name) => [name, ADDRESS])),
}

test.each<[setting: string, value: string, mistake?: string]>([
  ['VITE_SERVERS', complete.VITE_SERVERS],
  ['VITE_SERVERS', '{"api/production": https://a.example}', 'is no JSON'],
  ['VITE_SERVERS', '"https://a.example"', 'holds no names'],
  ['VITE_SERVERS', '{"api/produktion": "https://a.example"}', 'is "api/production" meant?'],
  ['VITE_SERVERS', '{"api/production": "a.example"}', '"a.example" is no address'],
  ['VITE_SERVERS', '{"api/production": "https://a.example/"}', 'must not end with "/"'],
  ['VITE_FILES_URL', 'https://a.example, https://b.example/', '"https://b.example/" must not end with "/"'],
  ['VITE_HELP_URL', 'https://a.example/help/'],
  ['VITE_HELP_URL', '/help', '"/help" is no address'],
  ['VITE_HELP_URL', 'htps://a.example', 'is no address'],
  ['VITE_SERVRES', complete.VITE_SERVERS, 'is "VITE_SERVERS" meant?'],
  ['VITE_UPDATE_KEY', newKeys().publicKey],
  ['VITE_UPDATE_KEY', newKeys().privateKey, 'is no public key'],
])('%s may be %s: %s', (setting, value, mistake) => {
  expect(mistakesIn({ ...complete, [setting]: value })).toEqual(
    mistake ? [expect.stringMatching(new RegExp(`^${setting}: .*${mistake.replace('?', '\\?')}`))] : [],
  )
})

test.each([
  ['https://a.example/h5/#/help', 'ends before its "#"'],
  ['"https://a.example/h5/#/help"'],
  ['https://a.example/help # or a.example/#/help'],
  ['# none yet'],
  [`'{"api/production": "https://a.example/#"}' # ours`],
  ['"a$b"', 'loses "$b"'],
  ['a${b}c', 'loses "$b"'],
  ['a\\$b$1'],
  ['https://$VITE_HOST/help'],
])('a file may hold %s: %s', (value, loss = '') => {
  const found = lossesIn(`# VITE_HELP_URL=#\nVITE_HOST=a.example\nVITE_HELP_URL=${value}\n`)
  expect(found.join()).toMatch(loss ? `VITE_HELP_URL: ${loss}` : /^$/)
})

test.each(['', '# ours\n'])('a byte order mark hides the first setting: %j', (comment) => {
  const [loss, ...others] = lossesIn(`\uFEFF${comment}VITE_HELP_URL=https://a.example\nVITE_PUSH=yes\n`)
  expect([loss, others]).toEqual([expect.stringMatching(/^VITE_HELP_URL: .*byte order mark/), []])
})

test('a build for phones names the addresses that it lacks', () => {
  expect(missingAddresses(complete)).toEqual([])
  expect(missingAddresses({})).toHaveLength(neededServers.length + neededAddresses.length)
  const servers = { ...JSON.parse(complete.VITE_SERVERS), 'price/production': undefined }
  expect(
    missingAddresses({ ...complete, VITE_SERVERS: JSON.stringify(servers), VITE_HELP_URL: 'http://a.example' }),
  ).toEqual(['VITE_SERVERS: "price/production"', 'VITE_HELP_URL'])
})

test('with these addresses the app asks nothing of the phone itself', async () => {
  for (const [name, value] of Object.entries(complete)) vi.stubEnv(name, value)
  const configs = { ...(await import('../../src/configs')), ...(await import('../../src/configs/contacts')) }
  const texts = Object.entries(configs).map(([name, value]) =>
    JSON.stringify(/^get\w+Env$/.test(name) ? (value as () => object)() : value),
  )
  expect(texts.filter((text) => text?.includes(ADDRESS)).length).toBeGreaterThan(10)
  expect(texts.filter((text) => /localhost|\/embed/.test(text))).toEqual([])
})

test('a finished build tells which servers it asks', async () => {
  vi.stubEnv('VITE_SERVERS', complete.VITE_SERVERS)
  const outDir = await mkdtemp(join(tmpdir(), 'build-'))
  onTestFinished(() => rm(outDir, { recursive: true }))
  const rolldownOptions = { input: 'src/configs/update.ts', preserveEntrySignatures: 'strict' as const }
  await build({ configFile: false, publicDir: false, logLevel: 'error', build: { outDir, rolldownOptions } })
  expect(serversOf(outDir)).toBe(complete.VITE_SERVERS)
})
