// Tells what no test has ever run, in the app of the roads, too: `UNTRIED=1 npm test`, then `node tools/tests/untried.mjs`.
// A side of a branch that nobody tries is a fault that nobody notices. The size of the scripts is wrong meanwhile, and its test fails. Later runs add
// to the notes of the first; after a change of the code delete them (`folder`).
import { appendFileSync, existsSync, mkdirSync, readFileSync } from 'node:fs'
import { SourceMap } from 'node:module'
import { text } from 'node:stream/consumers'
import { pathToFileURL } from 'node:url'

const folder = 'node_modules/.cache/untried'
const notes = { all: `${folder}/all.txt`, tried: `${folder}/tried.txt` }
const read = (file) => new Set(existsSync(file) ? readFileSync(file, 'utf8').split('\n') : [])

/** What may never run: the functions, and the sides of branches. */
const partsOf = {
  FunctionDeclaration: ({ body }) => [body],
  FunctionExpression: ({ body }) => [body],
  ArrowFunctionExpression: ({ body }) => [body],
  CatchClause: ({ body }) => [body],
  IfStatement: ({ consequent, alternate }) => [consequent, alternate],
  ConditionalExpression: ({ consequent, alternate }) => [consequent, alternate],
  LogicalExpression: ({ right }) => [right],
}

/** Runs in the app: tells the first time that a part runs. */
function untriedRuns(part) {
  const { told, waiting } = (globalThis.untried ??= { told: new Set(), waiting: [] })
  if (told.has(part)) return
  told.add(part)
  if (waiting.push(part) > 1) return
  void Promise.resolve().then(() => {
    const parts = `${waiting.splice(0).join('\n')}\n`
    if (globalThis.navigator?.sendBeacon) navigator.sendBeacon('/untried', parts)
    else globalThis.process?.getBuiltinModule('fs').appendFileSync(NOTE, parts)
  })
}

/** Adds a call to each part of the code that tells when it runs. */
function watch(code, tree, nameOf) {
  const starts = new Map()
  const ends = new Map()
  const add = (places, at, piece) => places.set(at, (places.get(at) ?? '') + piece)
  function visit(node) {
    if (!node || typeof node !== 'object') return
    const after = []
    for (const part of partsOf[node.type]?.(node) ?? []) {
      const name = part && nameOf(part)
      if (!name) continue
      const call = `untriedRuns(${JSON.stringify(name)})`
      if (part.type === 'BlockStatement') add(starts, part.start + 1, `${call};`)
      else {
        const [open, close, separator] = /Statement$/.test(part.type) ? ['{', '}', ';'] : ['(', ')', ',']
        add(starts, part.start, open + call + separator)
        after.push([part.end, close])
      }
    }
    for (const child of Object.values(node)) visit(child)
    for (const [at, close] of after) add(ends, at, close)
  }
  visit(tree)
  const places = [...new Set([0, ...starts.keys(), ...ends.keys(), code.length])].sort((one, other) => one - other)
  return places
    .map((at, next) => (ends.get(at) ?? '') + (starts.get(at) ?? '') + code.slice(at, places[next + 1]))
    .join('')
}

/**
 * The plugin for vite; it does nothing unless it is asked for.
 *
 * @returns {import('vite').Plugin | undefined}
 */
export function untried() {
  if (!process.env.UNTRIED) return
  return {
    name: 'untried',
    enforce: 'post',
    config: () => ({ build: { sourcemap: 'hidden' } }),
    buildStart: () => void mkdirSync(folder, { recursive: true }),
    transform(code, id) {
      const [, file] = /\/(src\/[^?]+\.(?:vue|ts))(?!.*(?:type=style|raw|url|worker))/.exec(id) ?? []
      if (!file || /node_modules|\.test\.ts|\.worker\.ts/.test(id)) return
      const map = new SourceMap(this.getCombinedSourcemap())
      const lines = code.split('\n')
      const begins = lines.reduce((all, line) => [...all, all.at(-1) + line.length + 1], [0])
      const names = new Set()
      const watched = watch(code, this.parse(code), ({ start }) => {
        const line = begins.findLastIndex((begin) => begin <= start)
        const { originalLine, originalColumn } = map.findEntry(line, start - begins[line])
        const name = originalLine !== undefined && `${file}:${originalLine + 1}:${originalColumn + 1}`
        if (name) names.add(name)
        return name
      })
      if (!names.size) return
      appendFileSync(notes.all, `${[...names].join('\n')}\n`)
      return `${watched}\n${String(untriedRuns).replace('NOTE', JSON.stringify(`${process.cwd()}/${notes.tried}`))}`
    },
    configureServer: listen,
    configurePreviewServer: listen,
  }
}
function listen({ middlewares }) {
  middlewares.use('/untried', async (request, response) => {
    appendFileSync(notes.tried, await text(request))
    response.end()
  })
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href) {
  const tried = read(notes.tried)
  const places = [...read(notes.all)].filter((place) => place && !tried.has(place))
  for (const place of places.sort((one, other) => one.localeCompare(other, 'en', { numeric: true }))) {
    const [file, line] = place.split(':')
    const source = readFileSync(file, 'utf8').split('\n')[line - 1].trim()
    if (!source.startsWith('import ')) console.log(`${place}  ${source}`)
  }
}
