// npm run package: packs the app that was built for phones as an update, signed with the private key in UPDATE_KEY (PKCS 8, Base64).
// npm run package -- --new-key prints a fresh pair of keys.
import { existsSync, readFileSync, readdirSync, statSync, writeFileSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import { createPrivateKey, createPublicKey, generateKeyPairSync, sign } from 'node:crypto'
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

const built = 'dist-phone'
/** Installed apps refuse what was signed with another key. */
const rightKey =
  'set the private key that belongs to the VITE_UPDATE_KEY of the installed apps. Only before the first release make a pair with "npm run package -- --new-key".'

/** What keeps the build for phones from being packed: phones would install it again and again, or take no other one. */
export function reasonAgainst({ version, builtVersion, privateKey, scripts }) {
  if (!privateKey) return `UPDATE_KEY is missing: ${rightKey}`
  let publicKey
  try {
    const key = createPrivateKey({ key: Buffer.from(privateKey, 'base64'), format: 'der', type: 'pkcs8' })
    publicKey = createPublicKey(key).export({ format: 'der', type: 'spki' }).toString('base64')
  } catch {
    return `UPDATE_KEY is no private key: ${rightKey}`
  }
  if (!builtVersion) return 'There is nothing to pack yet: build the app for phones with "npm run phone".'
  const [name, code] = ['MARKETING_VERSION', 'CURRENT_PROJECT_VERSION'].map(
    (key) => new RegExp(`${key} = (.+)`).exec(builtVersion)?.[1],
  )
  if (`${name}-${code}` !== `${version.name}-${version.code}`)
    return `${built} holds version ${name}-${code}, src/configs/version.ts says ${version.name}-${version.code}: build it again with "npm run phone".`
  if (!scripts.some((text) => text.includes(publicKey)))
    return `UPDATE_KEY doesn't belong to the VITE_UPDATE_KEY of the app in ${built}: ${rightKey} If the right one is set, build the app again with the VITE_UPDATE_KEY of the installed apps.`
}

if (process.argv[1]?.endsWith('package.mjs')) {
  if (process.argv.includes('--new-key')) {
    const keys = newKeys()
    console.log(`UPDATE_KEY=${keys.privateKey}\nVITE_UPDATE_KEY=${keys.publicKey}`)
  } else {
    const { version } = (await runnerImport('/src/configs/version.ts')).module
    const files = (existsSync(built) ? readdirSync(built, { recursive: true }) : [])
      .filter((path) => statSync(`${built}/${path}`).isFile())
      .map((path) => ({ path: path.replaceAll('\\', '/'), data: readFileSync(`${built}/${path}`) }))
    const reason = reasonAgainst({
      version,
      builtVersion: files.find(({ path }) => path === 'version.xcconfig')?.data.toString(),
      privateKey: process.env.UPDATE_KEY,
      scripts: files.filter(({ path }) => path.endsWith('.js')).map(({ data }) => data.toString()),
    })
    if (reason) {
      console.error(reason)
      process.exitCode = 1
    } else {
      const name = `dist-${version.name}-${version.code}.update`
      writeFileSync(name, pack(`${version.name}-${version.code}`, files, process.env.UPDATE_KEY))
      console.log(`${name}: ${files.length} files`)
    }
  }
}
