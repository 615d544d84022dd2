// All npm scripts start here. Only Node's own modules are used, because the packages may not be installed yet.
import { spawn, spawnSync } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { testsOf } from './tests/area-tests.mjs'
import { needBrowser } from './tests/browser.mjs'
import { onOwnDay } from './tests/own-day.mjs'

process.chdir(fileURLToPath(new URL('..', import.meta.url)))
const [major, minor] = process.versions.node.split('.').map(Number)
if (major < 20 || (major === 20 && minor < 19))
  throw new Error(`Node 20.19 or later is needed, this is ${process.version}`)

/** Whether all packages of the lock file are installed. */
function complete() {
  if (!existsSync('node_modules/.package-lock.json')) return false
  const packages = (file) => JSON.parse(readFileSync(file, 'utf8')).packages
  const present = packages('node_modules/.package-lock.json')
  return Object.entries(packages('package-lock.json')).every(
    ([path, { version, optional }]) =>
      !path || optional || (present[path]?.version === version && existsSync(`${path}/package.json`)),
  )
}
if (!complete()) {
  console.log('Installing packages ...')
  // Ctrl-C ends npm, too, but only after it has tidied up: until then the next installation would get in its way.
  const waitForNpm = () => {}
  process.on('SIGINT', waitForNpm)
  // Warnings are about Node versions that only the phones' own builds need. Servers often leave out what builds need.
  const done = spawnSync('npm', ['ci', '--include=dev', '--no-audit', '--no-fund', '--loglevel=error'], {
    stdio: 'inherit',
    shell: process.platform === 'win32',
  })
  process.off('SIGINT', waitForNpm)
  if (done.status !== 0) process.exit(done.status ?? 1)
}

const vite = 'node_modules/vite/bin/vite.js'
const cacheIn = (folder) => ['--cache', '--cache-location', `node_modules/.cache/${folder}`]
const prettier = ['node_modules/prettier/bin/prettier.cjs', '**/*.{ts,mjs,js,vue,css,html}', '--log-level', 'warn']
prettier.push(...cacheIn('prettier/.prettier-cache'))
const tasks = {
  start: [[vite]],
  build: [[vite, 'build']],
  phone: [[vite, 'build', '--mode', 'phone']],
  preview: [[vite, 'preview']],
  test: [['node_modules/vitest/vitest.mjs', 'run']],
  lint: [
    [...prettier, '--check'],
    ['node_modules/eslint/bin/eslint.js', '.', ...cacheIn('eslint/')],
    ['tools/lint/imports.mjs'],
    ['tools/lint/page-paths.mjs'],
  ],
  format: [[...prettier, '--write']],
  typecheck: [['tools/build/component-types.mjs'], ['node_modules/vue-tsc/bin/vue-tsc.js', '--noEmit']],
  routes: [['tools/routes.mjs']],
  package: [['tools/package.mjs']],
  speed: [['tools/speed.mjs']],
}
const [task, ...given] = process.argv.slice(2)
const isValue = (at) => /^-[^=]*$/.test(given[at - 1] ?? '') // the value of an option, as in "--project roads"
const rest = task === 'test' ? given.flatMap((word, at) => (isValue(at) ? word : testsOf(word))) : given
const env = {
  ...process.env,
  ...(task === 'test' && { CHROMIUM: needBrowser(true) }),
  ...(['test', 'speed'].includes(task) && onOwnDay(process.env)),
}

let child
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => child.kill(signal))
for (const [index, command] of tasks[task].entries()) {
  const last = index === tasks[task].length - 1
  child = spawn(process.execPath, last ? [...command, ...rest] : command, { stdio: 'inherit', env })
  const code = await new Promise((done) => child.on('exit', (code, signal) => done(code ?? (signal ? 1 : 0))))
  if (code) process.exit(code)
}
