import { readFileSync, readdirSync } from 'node:fs'
import { basename } from 'node:path'
import contract from 'virtual:contract'
import { expect, test } from 'vitest'
import type { Shape } from '../build/contract'
import { declaredChanges } from '../lint/declared-changes.mjs'

const textOf = (folder: string) =>
  (readdirSync(folder, { recursive: true }) as string[])
    .filter((name) => name.endsWith('.ts'))
    .map((name) => readFileSync(`${folder}/${name}`, 'utf8'))
    .join('\n')

/** The operations that roads/saving doesn't test, and why. */
const elsewhere: Record<string, string> = {
  SaveAccountTypeInfo: 'has one field only',
  SaveProductTagGroupInfo: 'the same',
  AddCustomerTag: 'a tap on the customer, tested beside his page',
  AddCustomerAssist: 'the same',
  SaveCheckInfoById: 'a drawer on the count, tested beside its page',
  SaveRFIDCheckInfo: 'the same, for the reader of tags',
  SaveOuterProduct: 'is opened with its order, tested beside its page',
  AddAfterSalesInfo: 'needs an order that was handed over, as the road of returns has it',
}

test('every form is among the roads about two phones and lost answers', () => {
  const forms = declaredChanges.filter(({ mark }) => /edits|creates/.test(mark)).map(({ path }) => basename(path))
  const roads = textOf('roads/saving')
  expect(forms.length).toBeGreaterThan(50)
  expect(forms.filter((name) => !roads.includes(name) && !elsewhere[name])).toEqual([])
})

/** Operations that change nothing that an open page would have to load again: searches, drafts, the user's own access. */
const unseen = [
  'AddApplicationInfo',
  'AddFenAdRegInfo',
  'AddProductDraft',
  'AddRecruitmentInfo',
  'AddSearchSkuFeedback',
  'AddUltralGroupUserBanned', // the chat hears of it by itself
  'AddUserVisitRecord',
  'CloseShop', // the same
  'CreateOrderPDF',
  'DelUltralGroupUserBanned',
  'DelUserSearchLog',
  'DeleteHistoryUpload',
  'DeleteKeywordRecord',
  'ModifyProductFlowConfig',
  'UpdateMyPwd',
  'UpdateUserClientId',
]
const changing =
  /^(Add|Again|Batch|Cancel|Clear|Close|Confirm|Create|Del|Edit|Enable|Extract|Modify|Move|Off|Over|Remove|Restore|Revoke|Save|Set|Upd)/

test('every operation that changes records says which, so that open pages load them again', () => {
  const said = declaredChanges.map(({ path }) => path)
  // The type says what is sent; those without one are not used.
  const all = [...textOf('src/services').matchAll(/>\(\s*'(\/[^']+\/(\w+))'/g)]
  const silent = all
    .filter(([, path, name]) => changing.test(name!) && !said.includes(path!))
    .map(([, , name]) => name!)
  expect(said.length).toBeGreaterThan(150)
  expect([...new Set(silent)].toSorted()).toEqual(unseen.toSorted())
})

/** The names of all values in what is sent, also in lists and parts. */
function namesIn(shape: Shape | undefined, seen = new Set<unknown>()): string[] {
  if (typeof shape === 'number') return seen.has(shape) ? [] : namesIn(contract.types[shape], seen.add(shape))
  if (typeof shape !== 'object') return []
  if ('list' in shape) return namesIn(shape.list, seen)
  if ('either' in shape) return shape.either.flatMap((one) => namesIn(one, seen))
  return 'fields' in shape
    ? Object.entries(shape.fields).flatMap(([name, field]) => [name, ...namesIn(field.shape, seen)])
    : []
}
/** What forms send that the sandbox doesn't name, and why. */
const unnamed: Record<string, string> = {
  pass: 'the warehouses of a setting are stored as they come',
  notPass: 'the same',
  dispute: 'the same',
  todo: 'the same',
  orderShowCode: 'the id says it, too',
  operateInfo: 'the same',
  saleChannel1Id: 'follows from the channel below it',
  adjustAmount: 'follows from the prices',
  wareHousesId: 'pieces that lie elsewhere have an id of their own',
  WareHousesId: 'the same',
  parentCode: 'follows from the module',
  updateStatus: 'says that a profile is complete',
}

test('the sandbox stores each value that a form sends back: otherwise no road sees that an edit loses it', () => {
  const known = new Set([textOf('sandbox/areas'), textOf('sandbox/store')].join('\n').match(/\w+/g))
  const forms = declaredChanges.filter(({ mark }) => mark === 'edits').map(({ path }) => path)
  const sent = forms.flatMap((path) => namesIn(contract.operations[path]?.sent).map((name) => ({ path, name })))
  expect(sent.length).toBeGreaterThan(300)
  expect(sent.filter(({ name }) => !known.has(name) && !unnamed[name])).toEqual([])
})
