import { describe, expect, test } from 'vitest'
import { newKeys, pack } from '../../../tools/package.mjs'
import { fitsInstalled, openPackage } from './package'
import { getLowerVersion, isSameVersion, shouldUpdate } from './version'

describe('versions', () => {
  test.for([
    ['1.10.0', '1.9.9', true, false],
    ['1.0.93', '1.0.93', false, true],
    ['1.0.92', '1.0.93', false, false],
    ['2', '1.9.9', true, false],
    ['1.0', '1.0.0', false, false],
  ] as const)('%s against %s', ([version, other, newer, same]) => {
    expect([shouldUpdate(version, other), isSameVersion(version, other)]).toEqual([newer, same])
  })

  test.for([
    ['1.0.93-5', undefined, false, false],
    ['1.0.93-5', '1.0.94-0', true, true],
    ['1.0.93-5', '1.0.90-6', true, false],
    ['1.0.93-5', '1.0.93-5', false, false],
  ] as const)('installed %s, at least %s', ([installed, minimum, result, isLarge]) => {
    expect(getLowerVersion(installed, minimum)).toEqual({ result, isLarge })
  })

  test('a package fits when only its build is higher', () => {
    const installed = { name: '1.0.93', code: 5 }
    expect(['1.0.93-6', '1.0.93-5', '1.0.94-6', '1.0.93'].map((version) => fitsInstalled(version, installed))).toEqual([
      true,
      false,
      false,
      false,
    ])
  })
})

describe('packages', () => {
  const keys = newKeys()
  const files = [
    { path: 'index.html', data: Buffer.from('<p>新版本</p>') },
    { path: 'a/empty.js', data: Buffer.alloc(0) },
    { path: 'a/b.js', data: Buffer.from('1') },
  ]
  const bytes = (buffer: Buffer) => new Uint8Array(buffer).buffer

  test('a signed package is read back', async () => {
    const read = await openPackage(bytes(pack('1.0.93-6', files, keys.privateKey)), keys.publicKey)
    expect(read.version).toBe('1.0.93-6')
    expect(read.files.map(({ path, data }) => [path, new TextDecoder().decode(data)])).toEqual([
      ['index.html', '<p>新版本</p>'],
      ['a/empty.js', ''],
      ['a/b.js', '1'],
    ])
  })

  test('a changed package, a foreign signature and a missing key are refused', async () => {
    const good = pack('1.0.93-6', files, keys.privateKey)
    const changed = Buffer.from(good)
    changed[changed.length - 1]! ^= 1
    for (const [packed, key] of [
      [changed, keys.publicKey],
      [pack('1.0.93-6', files, newKeys().privateKey), keys.publicKey],
      [good, ''],
    ] as const)
      await expect(openPackage(bytes(packed), key)).rejects.toThrow()
  })
})
