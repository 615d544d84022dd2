// Reports imports that point up the list of layers or in a circle, and those of other pages' own parts. The tag of a
// library component counts as an import.
import { readFileSync, readdirSync } from 'node:fs'
import { dirname, join } from 'node:path'
import ts from 'typescript'

const layers = {
  src: [
    ['pages'],
    ['layout-components'],
    ['components'],
    ['hooks', 'store'],
    ['saving'],
    ['services'],
    ['utils', 'models'],
    ['configs', 'device'],
    ['shell'],
  ],
  sandbox: [['seed'], ['areas'], ['store'], ['constants'], ['pictures', 'utils']],
}
/** The layer of a file. Files beside the folders, and those of `start`, are above all layers. */
function level(file) {
  const [root, folder] = file.split('/')
  return layers[root].findIndex((folders) => folders.includes(folder))
}
const areApart = (file, other) => file.split('/')[0] !== other.split('/')[0]
/** The folder whose pages a part belongs to. Whole pages and shared pieces belong to none. */
const ownerOf = (file) => /^src\/pages\/[^/]+\/(?=.*(\.ts$|components\/))/.exec(file)?.[0] ?? ''

const files = Object.keys(layers)
  .flatMap((root) => readdirSync(root, { recursive: true }).map((name) => `${root}/${name.replaceAll('\\', '/')}`))
  .filter((name) => /\.(ts|vue)$/.test(name) && !/\.(d|test)\.ts$/.test(name))
const known = new Set(files)
const kebab = (name) => name.replace(/\B([A-Z])/g, '-$1').toLowerCase()
const tags = new Map(
  files
    .filter((name) => /^src\/(layout-)?components\/.+\.vue$/.test(name) && !name.includes('/parts/'))
    .map((name) => [kebab(name.split('/').pop().slice(0, -4)), name]),
)

function resolve(from, target) {
  const path = target.startsWith('@/')
    ? `src/${target.slice(2)}`
    : target.startsWith('.')
      ? join(dirname(from), target).replaceAll('\\', '/')
      : ''
  return ['', '.ts', '.vue', '/index.ts'].map((end) => path + end).find((name) => known.has(name))
}

function importsOf(file) {
  const text = readFileSync(file, 'utf8')
  const vue = file.endsWith('.vue')
  const code = vue ? [...text.matchAll(/<script[^>]*>([\s\S]*?)<\/script>/g)].map((block) => block[1]).join('\n') : text
  const typeOnly = /^\s*(?:import|export) type [^'"]*?from ['"]([^'"]+)['"]/gm
  const of = (code) =>
    ts
      .preProcessFile(code, true, true)
      .importedFiles.map(({ fileName }) => resolve(file, fileName))
      .filter(Boolean)
  const used = vue
    ? [...text.matchAll(/<([A-Za-z][\w-]*)/g)]
        .map(([, tag]) => tags.get(kebab(tag)))
        .filter((name) => name && name !== file)
    : []
  return { all: [...of(code), ...used], values: [...of(code.replace(typeOnly, '')), ...used] }
}

const imports = new Map(files.map((file) => [file, importsOf(file)]))
const faults = new Set()
for (const [file, { all }] of imports)
  for (const target of all) {
    if (!areApart(file, target) && level(target) < level(file))
      faults.add(`${file} imports ${target}, which stands above it`)
    if (!file.startsWith(ownerOf(target))) faults.add(`${file} imports ${target}, a part of other pages`)
  }

const done = new Set()
function follow(file, road) {
  if (road.includes(file)) return void faults.add(`a circle: ${[...road.slice(road.indexOf(file)), file].join(' -> ')}`)
  if (done.has(file)) return
  for (const target of imports.get(file).values) follow(target, [...road, file])
  done.add(file)
}
for (const file of files) follow(file, [])

for (const fault of faults) console.error(fault)
process.exitCode = faults.size ? 1 : 0
