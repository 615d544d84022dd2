import { readFileSync, readdirSync } from 'node:fs'
import { ESLint, Linter } from 'eslint'
import { expect, test } from 'vitest'
import { partlyWatched } from './partly-watched.mjs'
import { grave, unaskedChanges } from './unasked-changes.mjs'
import { unlockedChanges } from './unlocked-changes.mjs'

const linter = new Linter()
const rules = { unlockedChanges, unaskedChanges, partlyWatched }
const check = (rule: keyof typeof rules, code: string) =>
  linter
    .verify(code, { plugins: { pages: { rules } }, rules: { [`pages/${rule}`]: 'error' } })
    .map(({ message }) => message)

test.each([
  ['async function end() { if (await ask()) await inventoryService.overCheckPlan({ id }) }'],
  ['const end = async () => { await inventoryService.overCheckPlan({ id }).finally(reload) }'],
  ['const end = () => void inventoryService.overCheckPlan({ id })'],
  ['async function raise() { await savePrices([price], toRow) }'], // it has a file of its own
  ["const actions = [{ name: '结束', run: () => inventoryService.overCheckPlan({ id }).then(reload) }]"],
])('what a double tap sends twice is reported: %s', (code) => {
  expect(check('unlockedChanges', code)).toEqual([expect.stringContaining('A double tap')])
})

test.each([
  ['const { save } = useSave({ async send() { await inventoryService.overCheckPlan({ id }) } })'],
  ['async function end() { await inventoryService.overCheckPlan({ id }) }\nuseSave({ send: () => end() })'],
  ['async function look() { await inventoryService.getCheckList({ id }) }'],
])('what is sent once, or only asks, may stand: %s', (code) => {
  expect(check('unlockedChanges', code)).toEqual([])
})

const remove = 'send: () => orderService.deleteOrder({ id })'
test.each([
  [`const { save } = useSave({ ${remove} })`, 1],
  [`const remove = () => orderService.deleteOrder({ id })\nuseSave({ send: () => remove() })`, 1],
  [`const { save } = useSave({ question: { message: '确认删除？' }, ${remove} })`, 0],
  [`const remove = () => orderService.deleteOrder({ id })\nuseSave({ question, send: () => remove() })`, 0],
])('a deletion needs a question: %s', (code, faults) => {
  expect(check('unaskedChanges', code)).toEqual(Array(faults).fill(expect.stringContaining('A slip of the finger')))
})

test('the app asks before it takes something away', async () => {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter((name) => /^(pages|layout-components).*(?<!\.test)\.(ts|vue)$/.test(name))
    .map((name) => `src/${name}`)
    .filter((file) => grave.test(readFileSync(file, 'utf8')))
  expect(files.length).toBeGreaterThan(30)
  const eslint = new ESLint({ ruleFilter: ({ ruleId }) => ruleId === 'pages/unasked-changes' })
  const found = await eslint.lintFiles(files)
  expect(found.flatMap(({ filePath, messages }) => messages.map(({ line }) => `${filePath}:${line}`))).toEqual([])
})

const refs = 'const name = ref(""), place = ref("")\n'
const load =
  'const query = () => ({ name: name.value, place: place.value })\nconst { reload } = useRecord(() => ask(query()))\n'
test.each([
  ['', ['name', 'place']],
  ['watch(name, reload)', ['place']],
  ['useReloadOnChange(query, reload)', []],
])('a record is asked for again after each change of its question: %s', (watching, missing) => {
  expect(check('partlyWatched', refs + load + watching)).toEqual(
    missing.map((name) => expect.stringContaining(`"${name}"`)),
  )
})
