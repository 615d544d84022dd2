// npm run package: packs the app that was built for phones as an update, signed with the private key in UPDATE_KEY (PKCS 8, Base64).
// npm run package -- --new-key prints a fresh pair of keys.
import { existsSync, readFileSync, readdirSync, statSync, writeFileSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import { createPrivateKey, generateKeyPairSync, sign } from 'node:crypto'
import { runnerImport } from 'vite'

/** A package consists of the signature, the length of the packed header, the header, and the files. */
export function pack(version, files, privateKey) {
  const header = Buffer.from(
    JSON.stringify({ version, files: files.map(({ path, data }) => ({ path, size: data.length })) }),
  )
  const length = Buffer.alloc(4)
  length.writeUInt32BE(header.length)
  const packed = gzipSync(Buffer.concat([length, header, ...files.map(({ data }) => data)]))
  const key = createPrivateKey({ key: Buffer.from(privateKey, 'base64'), format: 'der', type: 'pkcs8' })
  return Buffer.concat([sign('sha256', packed, { key, dsaEncoding: 'ieee-p1363' }), packed])
}

export function newKeys() {
  const { privateKey, publicKey } = generateKeyPairSync('ec', { namedCurve: 'P-256' })
  const text = (key, type) => key.export({ format: 'der', type }).toString('base64')
  return { privateKey: text(privateKey, 'pkcs8'), publicKey: text(publicKey, 'spki') }
}

if (process.argv[1]?.endsWith('package.mjs')) {
  if (process.argv.includes('--new-key')) {
    const keys = newKeys()
    console.log(`UPDATE_KEY=${keys.privateKey}\nVITE_UPDATE_KEY=${keys.publicKey}`)
  } else if (!process.env.UPDATE_KEY) {
    console.error('UPDATE_KEY holds no private key: make a pair with "npm run package -- --new-key".')
    process.exitCode = 1
  } else if (!existsSync('dist/phone')) {
    console.error('There is nothing to pack yet: build the app for phones with "npm run phone".')
    process.exitCode = 1
  } else {
    const { version } = (await runnerImport('/src/configs/version.ts')).module
    const files = readdirSync('dist/phone', { recursive: true })
      .filter((path) => statSync(`dist/phone/${path}`).isFile())
      .map((path) => ({ path: path.replaceAll('\\', '/'), data: readFileSync(`dist/phone/${path}`) }))
    const name = `dist-${version.name}-${version.code}.update`
    writeFileSync(name, pack(`${version.name}-${version.code}`, files, process.env.UPDATE_KEY))
    console.log(`${name}: ${files.length} files`)
  }
}
