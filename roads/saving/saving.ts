import { readFileSync } from 'node:fs'
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { type Query, toUrl } from '@/shell/address'
import type { Contract, Shape } from '../../tools/build/contract'
import { findByHand, open, row, saved } from '../hands'
import { loseAnswer, openSignedIn, pageOnTop } from '../phone'

/** A form and how it is saved. */
export interface Form {
  /** The operation that saves the form. `tools/tests/saving.test.ts` checks that each one is tested here. */
  operation: string
  page: string
  query?: Query
  button?: string
}

/** Taps a button twice before anything else happens, quicker than any finger. */
export async function pressTwice(phone: Page, name: string, path: string) {
  const button = pageOnTop(phone, path).getByRole('button', { name, exact: true })
  await button.tap({ trial: true })
  await button.evaluate((one: HTMLElement) => {
    one.click()
    one.click()
  })
}
/** Saves with a double tap, and confirms the question that some forms ask first. */
export async function pressSave(phone: Page, { operation, page, button = '保存' }: Form) {
  const question = pageOnTop(phone, 'modal/confirm').getByText('确认', { exact: true }).last()
  const isAsked = Promise.race([
    phone.waitForRequest(`**/${operation}`).then(() => false),
    question.waitFor().then(() => true),
  ])
  await Promise.all([isAsked, pressTwice(phone, button, page)])
  if (await isAsked) await question.tap()
}

/** A field, by the label of its row or, without a row, by its placeholder. */
const field = (phone: Page, page: string, label: string) =>
  row(phone, label, page).getByRole('textbox').or(pageOnTop(phone, page).getByPlaceholder(label)).first()

/** A change in the form: a text for a field, or any other action with what the form shows afterwards. */
export type Change =
  [label: string, text: string] | { make: (phone: Page) => Promise<unknown>; shown: (phone: Page) => Locator }
const make = (phone: Page, page: string, change: Change) =>
  'make' in change ? change.make(phone) : field(phone, page, change[0]).fill(change[1])
const isThere = (phone: Page, page: string, change: Change) =>
  'make' in change
    ? change.shown(phone).waitFor()
    : expect.poll(() => field(phone, page, change[0]).inputValue()).toBe(change[1])

/** What is noted at each save: who has changed what, and when. */
const notes = /^(\w*log|records|events|operations|tagChanges|tagged|changed|operator|operatorDate)$/i
const isObject = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && !!value
const isEmpty = (value: unknown) => !value || value === '0'
const isPlainList = (value: unknown): value is unknown[] => Array.isArray(value) && !value.some(isObject)

/** The values that differ between two states of the stored records, such as "amount: 18" or "imgList without bag.jpg". */
function differences(before: unknown, after: unknown, key = ''): string[] {
  if (isPlainList(before) && isPlainList(after))
    return [
      ...before.filter((value) => !after.includes(value)).map((value) => `${key} without ${value}`),
      ...after.filter((value) => !before.includes(value)).map((value) => `${key} with ${value}`),
    ]
  if (!isObject(before) || !isObject(after))
    return before === after || (isEmpty(before) && isEmpty(after))
      ? []
      : [`${key}: ${isObject(after) ? JSON.stringify(after) : after}`]
  const keys = Object.keys({ ...before, ...after }).filter((key) => !notes.test(key))
  return keys.flatMap((name) => differences(before[name], after[name], Number(name) >= 0 ? `${key}.${name}` : name))
}

/**
 * Declared values that the edited records don't have. Most belong to new records, to another state or to merchants with
 * the newer points.
 */
const unfilled: Record<string, string[]> = {
  SaveInteriorAppraisal: ['products.income', 'receivablesInfo', 'customer'],
  SaveExternalAppraisal: ['products.cost', 'account', 'organization'],
  SaveInnerMaintain: [
    ...['customerId', 'receivablesInfo', 'maintainer', 'productImgList', 'afterImgList'],
    ...['serverType', 'organization', 'completeTime', 'products.warehouseId'],
    ...['account', 'products.projects.maintainerIds'],
  ],
  UpdMaintainProject: ['account'],
  SaveProductInfo: ['productCount', 'status', 'costMemo', 'sellMemo', 'peerMemo', 'liveMemo', 'shoppeMemo'],
  SaveOtherCostInfo: ['productId'],
  SaveExpenseInfo: ['receivablesInfo'],
  SaveOrderInfoNew: [
    'gifts',
    'fenOrderNo',
    'bookedOrderId',
    'depositMatchId',
    'shipmentInfo',
    'receivablesInfo.accounts',
  ],
  SaveDepositMatch: ['receiptInfo.accounts'],
  SavePurchaseReturnInfo: ['receivablesInfo.accounts', 'receivablesInfo.imgList'],
  SaveCustomerInfo: ['createWay'],
  SaveCustomerFollowinfo: ['followTypeName'],
  SaveCheckInfo: ['wareHousesId', 'productId'],
  SaveLogisticsinfo: ['videoUrl', 'isInTransit'],
  SaveTemplatePrintInfo: ['fitType.children.children'],
  ModifyUser: ['updateStatus'],
  UpdateUserInfo: ['userPwd', 'visibleWarehouse'],
  SaveRoleInfoNew: ['powerList', 'specialPowerList.lumea'],
}
/** The declared values that are empty in all that was sent, such as "products.remark": no road sees if an edit loses them. */
function emptyIn(types: Shape[], shape: Shape | undefined, sent: unknown[], name = ''): string[] {
  if (typeof shape === 'number') return emptyIn(types, types[shape], sent, name)
  const filled = sent.flat().filter((value) => value !== undefined && value !== null && value !== '')
  if (!filled.length) return [name]
  if (typeof shape !== 'object' || 'oneOf' in shape) return []
  if ('list' in shape) return emptyIn(types, shape.list, filled, name)
  if ('either' in shape) {
    const each = shape.either.map((one) => emptyIn(types, one, filled, name))
    return each.sort((one, other) => one.length - other.length)[0]!
  }
  return Object.entries(shape.fields).flatMap(([key, field]) => {
    const values = filled.map((value) => (value as Record<string, unknown>)[key])
    return emptyIn(types, field.shape, values, name ? `${name}.${key}` : key)
  })
}
async function emptyInAll(phone: Page, operation: string, sent: unknown[]) {
  const { types, operations }: Contract = await (await phone.request.get('sandbox/contract')).json()
  const [, declared] = Object.entries(operations).find(([path]) => path.endsWith(`/${operation}`))!
  return emptyIn(types, declared.sent, sent)
}
const storedBy = async (phone: Page) => (await phone.request.get('sandbox/documents')).json()

/** An amount to pay out gets a new payment when it changes. */
export const newPayment = expect.stringMatching(/^id: \d+$/)

/** Where the app's pages lead, as the sweep has written it down. */
const ways = ['ways', 'row-ways', 'form-ways'].map((file) => readFileSync(`roads/sweep/effects/${file}.txt`, 'utf8'))
/** What the app hands over to a page besides these props. */
function lackingIn(page: string, props: string[]) {
  const openings = [...ways.join('').matchAll(new RegExp(`→ pages/${page} ([^→\\n]*)`, 'g'))].map(([, query]) =>
    [...query!.replace(/\(.*?\)/g, '').matchAll(/(?<!\S)\w+/g)].map(([name]) => name),
  )
  const alike = openings.filter((names) => props.every((name) => names.includes(name)))
  return [...new Set(alike.flat())].filter((name) => !props.includes(name))
}

interface EditedForm extends Form {
  /** What the page below has loaded and hands over, too. By the time the form is saved it may be old. */
  given?: Query
  /** The changes that the two phones make. */
  one: Change
  other: Change
  /** What else is stored differently afterwards than before: what an action changes, or what follows from a text. */
  changes?: unknown[]
  /** For forms that save each change at once, without a button: a text that appears when the record has loaded. */
  loaded?: string
}
/**
 * Opens the same record on two phones, changes something else on each, and checks that both changes are kept, each tap has
 * sent them once, and nothing else has changed in any record: a form may not lose what it doesn't show. The first phone gets
 * no answer, and saves again after the other one: nobody has to decide about what is his own.
 */
export const keepsBoth = (forms: EditedForm[]) =>
  test.each(forms)(
    '$operation keeps what two phones have changed',
    async ({ operation, page, query, given, button = '保存', one, other, loaded, changes = [] }) => {
      const opened = { ...query, ...given }
      expect(query ? lackingIn(page, Object.keys(opened)) : [], 'not opened as the app does it').toEqual([])
      const address = toUrl(`pages/${page}`, opened)
      const phone = await openSignedIn('boss', address)
      const before = await storedBy(phone)
      const all = [phone, await openSignedIn('boss', address, { sharing: phone })]
      const sent = all.map((each) => sentBy(each, operation))
      for (const each of all)
        await pageOnTop(each, page)
          .getByText(loaded ?? button, { exact: true })
          .waitFor()
      for (const [at, change] of [one, other].entries()) {
        const editor = all[at]!
        const save = () => (loaded ? make(editor, page, change) : pressSave(editor, { operation, page, button }))
        if (!loaded) await make(editor, page, change)
        await (at || loaded ? saved(editor, operation, save) : loseAnswer(editor, operation, save))
      }
      if (!loaded) await saved(phone, operation, () => pressSave(phone, { operation, page, button }))
      await open(phone, page, query)
      for (const change of [one, other]) await isThere(phone, page, change)
      const texts = [one, other].flatMap((change) => ('make' in change ? [] : `: ${change[1]}`))
      const others = differences(before, await storedBy(phone)).filter(
        (one) => !texts.some((text) => one.endsWith(text)),
      )
      expect(others).toEqual(changes)
      expect(sent.map(({ length }) => length)).toEqual([loaded ? 1 : 2, 1])
      const empty = await emptyInAll(phone, operation, sent.flat())
      expect(
        empty.filter((name) => !unfilled[operation]?.includes(name)),
        'not sent, or without a value on the first day',
      ).toEqual([])
    },
  )

/** Collects from now on what an operation is sent. */
function sentBy(phone: Page, operation: string) {
  const sent: unknown[] = []
  phone.on('request', (request) => void (request.url().endsWith(`/${operation}`) && sent.push(request.postDataJSON())))
  return sent
}
/** Counts from now on how often an operation is asked for. */
export function countSent(phone: Page, operation: string) {
  const sent = sentBy(phone, operation)
  return () => sent.length
}

interface NewForm extends Form {
  fill: (phone: Page) => Promise<unknown>
  /** What the user finds, because the app can't search for such a record. */
  found?: string
}
/** Loses the answer to a new record: the form ends as if it had come, and the record is sent once. */
export const makesOnce = (forms: NewForm[]) =>
  test.each(forms)(
    '$operation makes one record though the answer gets lost',
    async ({ operation, page, query, button, fill, found }) => {
      const phone = await openSignedIn('boss', toUrl(`pages/${page}`, query))
      const sent = countSent(phone, operation)
      await fill(phone)
      await loseAnswer(phone, operation, () => pressSave(phone, { operation, page, button }))
      if (found) await findByHand(phone, page, found)
      await phone.locator(`.page[data-path$="${page}"]`).waitFor({ state: 'detached' })
      expect(sent()).toBe(1)
    },
  )
