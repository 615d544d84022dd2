import contract from 'virtual:contract'
import { AMOUNT_DIGITS } from '@/utils/money'
import type { Shape } from '../tools/build/contract.ts'
import { refuse } from './store/context.ts'

const typeNames = { text: 'string', number: 'number', boolean: 'boolean' }
const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null
const isNothing = (value: unknown) => value === undefined || value === null
const isEmpty = (value: unknown) => isNothing(value) || value === '' || (Array.isArray(value) && !value.length)

/** A value that isn't as declared; the message names the field. */
class Misfit extends Error {}

/**
 * Checks a value against its declaration. Requests have to match exactly. In answers undeclared fields are removed, and
 * empty optional ones become null, as real servers do.
 */
function fit(shape: Shape, value: unknown, field: string, isAnswer: boolean): unknown {
  if (typeof shape === 'number') return fit(contract.types[shape]!, value, field, isAnswer)
  if (shape === 'any') return value
  if (typeof shape === 'string') {
    if (typeof value !== typeNames[shape]) throw new Misfit(field)
    return value
  }
  if ('oneOf' in shape) {
    if (!shape.oneOf.includes(value as string)) throw new Misfit(field)
    return value
  }
  if ('either' in shape) return fitOneOf(shape.either, value, field, isAnswer)
  if ('list' in shape) {
    if (!Array.isArray(value)) throw new Misfit(field)
    return value.map((entry, at) => fit(shape.list, entry, `${field}[${at}]`, isAnswer))
  }
  if (!isRecord(value) || Array.isArray(value)) throw new Misfit(field)
  return fitRecord(shape, value, field && `${field}.`, isAnswer)
}

function fitOneOf(shapes: Shape[], value: unknown, field: string, isAnswer: boolean) {
  let misfit: unknown
  for (const shape of shapes)
    try {
      return fit(shape, value, field, isAnswer)
    } catch (error) {
      misfit = error
    }
  throw misfit
}

function fitRecord(
  { fields, others }: Extract<Shape, { fields: unknown }>,
  record: Record<string, unknown>,
  path: string,
  isAnswer: boolean,
) {
  const fitted: Record<string, unknown> = {}
  for (const [name, { shape, optional }] of Object.entries(fields)) {
    const value = record[name]
    if (optional && (isAnswer ? isEmpty(value) : isNothing(value))) {
      if (isAnswer) fitted[name] = null
    } else fitted[name] = fit(shape, value, path + name, isAnswer)
  }
  for (const [name, value] of Object.entries(record))
    if (!(name in fields)) {
      if (others) fitted[name] = fit(others, value, path + name, isAnswer)
      else if (!isAnswer) throw new Misfit(path + name)
    }
  return fitted
}

/** The names of amounts, prices, counts and points in requests, and where the merchant's own prices stand. */
const numeric =
  /(^|\.)(amount|price|count|quantity|points|score|cost|income|expense|get|receivables?|refund|deduct|priceList\.\d+\.value)$|(Amount|Price|Count|Quantity|Points?)$/
/** Customers may also have a part of a point: the form that changes their points takes it. */
const whole = /(count|quantity|usePoint)$/i
/** Those that may be below 0; those of some operations only. */
const belowZero = new Set([
  'adjustAmount',
  'adjustPrice',
  'afterSalesAmount',
  '/api/CustomerWallet/AddAdjustWalletInfo amount',
])
function isNumber(operation: string, name: string, value: unknown) {
  if (isNothing(value) || value === '') return true
  const cents = whole.test(name) ? '' : '(\\.\\d\\d?)?'
  const written = RegExp(`^-?\\d{1,${AMOUNT_DIGITS}}${cents}$`)
  const mayBeBelow = belowZero.has(name) || belowZero.has(`${operation} ${name}`)
  return written.test(String(value)) && (mayBeBelow || Number(value) >= 0)
}
/** Refuses numbers that no form sends, wherever they stand in a request. */
export function checkNumbers(operation: string, sent: unknown, path = '') {
  if (!isRecord(sent)) return
  for (const [name, value] of Object.entries(sent)) {
    if (isRecord(value)) checkNumbers(operation, value, `${path}${name}.`)
    else if (numeric.test(path + name) && !isNumber(operation, name, value)) refuse(`参数有误：${path}${name}`, 400)
  }
}

/** Refuses a request that isn't as declared, with the name of the field. */
export function checkSent(operation: string, body: unknown) {
  const shape = contract.operations[operation]?.sent
  if (shape === undefined) return
  try {
    fit(shape, body, '', false)
  } catch (error) {
    if (!(error instanceof Misfit)) throw error
    console.error(`${operation} was sent a wrong "${error.message}": ${JSON.stringify(body)}`)
    refuse(`参数有误：${error.message || '请求内容'}`, 400)
  }
}

/** Removes what an answer doesn't declare. A missing field is a mistake in the sandbox. */
export function cutAnswer(operation: string, data: unknown) {
  const declared = contract.operations[operation]
  if (!declared) return data
  if (declared.answered === undefined || isNothing(data) || (declared.isList && isEmpty(data))) return null
  try {
    return fit(declared.answered, data, '', true)
  } catch (error) {
    if (error instanceof Misfit) throw new Error(`The answer of ${operation} has a wrong "${error.message}"`)
    throw error
  }
}
