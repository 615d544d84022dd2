import { SourceMap } from 'node:module'
import browsers from '@mdn/browser-compat-data/forLegacyNode'
import { transform } from 'lightningcss'
import { isMissing, oldestPhones } from '../build/oldest-phones.mjs'

const { properties, selectors, types, 'at-rules': atRules } = browsers.css
const targets = { ios_saf: oldestPhones.ios << 16, chrome: oldestPhones.chrome << 16 }

/** Units and functions, which the data keeps in several places. It has no entry for the oldest ones. */
const parts = { px: {}, s: {}, ms: {}, fr: {}, repeat: {}, minmax: {} }
function collect(group) {
  for (const [name, { __compat, ...members }] of Object.entries(group)) {
    if (__compat) parts[name] ??= { __compat }
    collect(members)
  }
}
collect(types)

/** What the data doesn't know is newer than the data. */
const lacks = (entry) => !entry || (!!entry.__compat && isMissing(entry.__compat))
const find = (text, pattern) => [...text.matchAll(pattern)].map(([, name]) => name)

const lackingRule = (name) => (lacks(atRules[name]) ? [`@${name}`] : [])
function lackingInSelector(selector) {
  const plain = selector.replace(/"[^"]*"/g, '').replace(/:(deep|slotted|global)\b/g, '') // those are Vue's
  return find(plain, /::?([a-z][\w-]*)/g)
    .filter((name) => lacks(selectors[name]))
    .map((name) => `:${name}`)
}

function lackingInValue(property, value) {
  const plain = value.replace(/"[^"]*"|url\([^)]*\)/g, '')
  const { __compat, ...keywords } = properties[property] ?? {}
  return [
    ...find(plain, /(?<![\w#.-])[\d.]+([a-z]+)/gi).filter((unit) => lacks(parts[unit])),
    ...find(plain, /(?<![\w-])([a-z][\w-]*)\(/g).filter((name) => lacks(parts[name])),
    ...find(plain, /(?<![\w-])([a-z][\w-]*)(?![\w(-])/g)
      .filter((word) => word in keywords && lacks(keywords[word]))
      .map((word) => `${property}: ${word}`),
  ]
}
function lackingInDeclaration(property, value) {
  if (property.startsWith('--')) return lackingInValue('', value)
  return lacks(properties[property]) ? [property] : lackingInValue(property, value)
}

/**
 * What in a style sheet the oldest phones don't know, once the build has translated what it can. Nothing is said of a
 * declaration that has a known one for the same property beside it, and of what stands in `@supports`.
 */
export function findLacking(css) {
  const { code, map } = transform({
    filename: 'styles.css',
    code: Buffer.from(css.replace(/rpx\b/g, 'rem')),
    targets,
    sourceMap: true,
    errorRecovery: true, // for what Vue adds to selectors
  })
  const lines = css.split('\n')
  const sources = new SourceMap(JSON.parse(map))
  const found = []
  function note(names, line) {
    const rule = sources.findEntry(line, Infinity).originalLine
    for (const name of names) {
      const word = name.split(' ').pop()
      const at = lines.findIndex((text, index) => index >= rule && text.includes(word))
      found.push({ name, line: (at < 0 ? rule : at) + 1 })
    }
  }

  /** The open blocks, each with what is lacking for its properties. */
  const blocks = []
  let text = ''
  for (const [index, part] of code.toString().split('\n').entries()) {
    text += part.trim()
    if (!/[{};]$/.test(text)) continue
    const isAsked = blocks.some(({ asks }) => asks)
    const [, rule] = /^@([\w-]+)/.exec(text) ?? []
    if (text === '}') {
      const { known, line } = blocks.pop()
      if (!isAsked) for (const names of known.values()) note(names, line)
    } else if (rule || text.endsWith('{')) {
      if (!isAsked) note(rule ? lackingRule(rule) : lackingInSelector(text), index)
      if (text.endsWith('{')) blocks.push({ asks: rule === 'supports', known: new Map(), line: index })
    } else {
      const [, prefix, name, value] = /^(-webkit-|-moz-)?([\w-]+):(.*);$/s.exec(text)
      const { known } = blocks.at(-1)
      const isKnown = known.get(name)?.length === 0
      // What has a prefix was written by the build, or is meant for one browser.
      if (!isKnown) known.set(name, prefix ? [] : lackingInDeclaration(name, value))
    }
    text = ''
  }
  return found
}

/** Lets ESLint open style sheets, which have no script to check. */
export const styleSheet = {
  meta: { name: 'style-sheet' },
  parse: (text) => {
    const start = { line: 1, column: 0 }
    return { type: 'Program', body: [], tokens: [], comments: [], range: [0, text.length], loc: { start, end: start } }
  },
}

/** The rule for ESLint. Its option lists what does no harm where it is unknown. */
export const oldStyles = {
  meta: { schema: [{ type: 'array', items: { type: 'string' } }] },
  create: ({ report, options: [harmless], filename, sourceCode: { text } }) => ({
    Program() {
      // All but the styles becomes empty lines, so that the numbers stay right.
      const empty = (other) => other.replace(/[^\n]/g, '')
      const css = filename.endsWith('.css')
        ? text
        : text
            .split(/(<style[^>]*>[^]*?<\/style>)/)
            .map((part, at) => (at % 2 ? part.replace(/^<style[^>]*>|<\/style>$/g, '') : empty(part)))
            .join('')
      for (const { name, line } of findLacking(css))
        if (!harmless.includes(name))
          report({ loc: { line, column: 0 }, message: `The oldest phones don't know "${name}".` })
    },
  }),
}
