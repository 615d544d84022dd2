import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { seededWorld } from '../../sandbox/seed/world'
import { type PermissionCode, permissions } from '../../src/models/rights'
import { askAs } from '../phone'
import { type Options, goThrough, openSweep, patient } from './driver'
import { matchesFile } from './effects'
import { pages, queries, samples } from './queries'

declare global {
  const turnRight: (right?: PermissionCode) => void
  const askedRights: () => PermissionCode[]
}

/**
 * What a page shows: its texts and values, whose numbers don't matter, and in brackets the controls that refuse a tap because
 * a right is missing. These taps reach none of the others.
 */
function readPage(path: string) {
  const page = document.querySelector<HTMLElement>(`[data-path="${path}"]`)
  if (!page) return [] // it has closed itself, or leads to another one
  const lines = page.innerText.split('\n')
  for (const { value, placeholder } of page.querySelectorAll<HTMLInputElement>('input, textarea'))
    lines.push(value, placeholder)
  for (const control of page.querySelectorAll<HTMLElement>('button, a, [role]')) {
    let isRefused = true
    const stop = (event: Event) => {
      isRefused = false
      event.stopImmediatePropagation()
      event.preventDefault()
    }
    control.addEventListener('click', stop, { capture: true })
    tap(control)
    control.removeEventListener('click', stop, { capture: true })
    if (isRefused) lines.push(`[${control.ariaLabel || control.innerText.split('\n')[0]}]`)
  }
  const isLate = (line: string) => line === '没有更多了~' // the end of a list, on a busy machine
  return [...new Set(lines.map((line) => line.trim().replace(/\d+/g, '0')))].filter((line) => line && !isLate(line))
}

/** Controls with a drawer or a part that differs by rights. */
const openers: Record<string, string> = {
  'pages/customer/detail/detail': '业务记录',
  'pages/good/batch/batch-price': '商品降价',
  'pages/good/list/list': '价格排序',
  'pages/peer-allocation/send/setting': '请选择',
}
/** The same of a page after such a control was tapped. */
export async function readOpened({ phone, rest }: Walker, path: string) {
  const name = openers[path]
  if (name) {
    const opener = phone.locator(`[data-path="${path}"]`).getByText(name).first()
    await opener.evaluate((control: HTMLElement) => tap(control))
    await rest()
  }
  return phone.evaluate(readPage, path)
}

/** The amounts and phone numbers that a page shows, and what stands in place of hidden ones, with the words beside them. */
export function readValues(path: string) {
  const page = document.querySelector<HTMLElement>(`[data-path="${path}"]`)
  if (!page) return [] // it has closed itself, or leads to another one
  const fields = [...page.querySelectorAll<HTMLInputElement>('input, textarea')].map(({ value }) => value)
  const lines = [...page.innerText.split('\n'), ...fields].map((line) => line.trim()).filter(Boolean)
  const values = lines.flatMap((line, at) => {
    const found = line.match(/[^\s|，]*(\*\*\*|[¥￥] ?[\d*]|\d元|\b1\d{10}\b)[^\s|，]*/g) ?? []
    const before = lines[at - 1] ?? ''
    const isBare = found[0] === line && !/\p{Letter}|^[+-]/u.test(line) && /^\D{1,8}$/.test(before)
    return isBare ? `${before} ${line}` : found
  })
  return values.map((value) => value.replace(/^.+(?=[(（]\*)/, '').replace(/[\d,.]*\d/g, '0')) // without customers' names
}

/** What a salesperson may not know: prices, sums, where goods come from, how customers are reached, and those of others. */
const secret =
  /price|customers_visible|products_source|order_(deal|profit)|all_info|customer_(all|peer|direct)$|_power$|_disable$/
/** Lets the salespeople do everything, but see no secrets. */
export async function hideSecrets(phone: Page) {
  const { id, name, deptId } = seededWorld().merchants[0]!.roles.find((role) => role.name === '销售')!
  const powers = permissions.filter((right) => !secret.test(right)).map((moduleCode) => ({ moduleCode }))
  const boss = await askAs(phone)
  await boss('Role/SaveRoleInfoNew', {
    roleId: id,
    roleName: name,
    deptId,
    basePowerList: powers,
    specialPowerList: {},
  })
}

/** What the server answers about records that the user may not see. The owner's pages are checked by others. */
const refusals = [100401, 500]

interface Walker {
  phone: Page
  rest: () => Promise<void>
  /** Opens a page, if wanted with one right turned round. */
  open: (path: string, right?: PermissionCode) => Promise<void>
}

/** Opens all pages, and writes down what `tell` says about each. */
export const tellPages = (
  name: string,
  file: string,
  options: Options,
  tell: (walker: Walker, path: string) => Promise<string[]>,
) =>
  test(name, patient, async () => {
    const faults: string[] = []
    const paths = pages.filter((path) => !samples.includes(path))
    const told = await goThrough(paths, async () => {
      const { phone, rest, takeFaults } = await openSweep({ ...options, refusals })
      async function open(path: string, right?: PermissionCode) {
        const query = queries[path] ?? {}
        await phone.evaluate(
          async ({ path, query, right }) => {
            await shell.relaunch('pages/error/index')
            turnRight(right)
            askedRights() // forgets those of the page before
            await shell.openPage(path, query)
          },
          { path, query, right },
        )
        await rest()
        // Lists draw their rows once they have been measured, which takes a while on a busy machine.
        await phone.evaluate(() => new Promise((done) => requestAnimationFrame(() => setTimeout(done))))
        await rest()
      }
      return async (path) => {
        const lines = await tell({ phone, rest, open }, path)
        faults.push(...takeFaults().map((fault) => `${path}: ${fault}`))
        return lines.length ? [[path, ...lines].join('\n  ')] : []
      }
    })
    expect(faults).toEqual([])
    await matchesFile(file, told.toSorted())
  })
