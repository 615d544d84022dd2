import { expect, test, vi } from 'vitest'
import { missingAddresses, neededAddresses, neededServers } from './phone-build'

const ADDRESS = 'https://a.example'
const complete = {
  VITE_SERVERS: JSON.stringify(Object.fromEntries(neededServers.map((name) => [name, ADDRESS]))),
  ...Object.fromEntries(neededAddresses.map((name) => [name, ADDRESS])),
}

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
