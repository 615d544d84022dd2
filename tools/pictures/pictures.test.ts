import { existsSync, readFileSync, readdirSync } from 'node:fs'
import { expect, test } from 'vitest'
import { Icons } from '../../src/components/icon/icons'
import { tabs } from '../../src/pages'
import { TotalMenu } from '../../src/store/feature-menu'

const code = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .filter((file) => /\.(vue|ts|css)$/.test(file) && !file.endsWith('.test.ts'))
  .map((file) => readFileSync(`src/${file}`, 'utf8'))
  .join('\n')
const named = (pattern: RegExp) => [...new Set([...code.matchAll(pattern)].map(([, name]) => name!))]

test('every picture that the app names is there', () => {
  const addresses = [
    ...named(/(\/static\/[\w/.-]+\.(?:png|jpg|webp))/g),
    ...TotalMenu.map(({ icon }) => icon),
    ...tabs.flatMap(({ icon, selectedIcon }) => [icon, selectedIcon]),
  ]
  expect(addresses.length).toBeGreaterThan(50)
  expect(addresses.filter((address) => !existsSync(`public${address}`))).toEqual([])
})

test('every icon that the app names is there', () => {
  const names = named(/\s(?:icon-name|prefix-icon|suffix-icon)="([\w-]+)"/g)
  expect(names).toContain('chevron-left')
  expect(names.filter((name) => !(name in Icons))).toEqual([])
})
