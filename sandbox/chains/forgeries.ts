/** The amounts, prices, counts, points and sellers in the requests of steps. */
const numbers = /(^|\.)(amount|price|count|cost|income|expense|get|receivables|refund)$|(Amount|Price|Count|usePoint)$/
const sellers = /[sS]eller(Id|\.id)$/
const mayBeBelow = /afterSalesAmount$/
const wrongNumbers = ['abc', 'Infinity', '0.001', '-3', '9'.repeat(320)]

type Fields = Record<string, unknown>
const fieldsOf = (record: Fields, path = ''): [record: Fields, name: string, path: string][] =>
  Object.entries(record).flatMap(([name, value]) =>
    typeof value === 'object' && value
      ? fieldsOf(value as Fields, `${path}${name}.`)
      : [[record, name, `${path}${name}`] as const],
  ) as [Fields, string, string][]

/** Puts a value that no form sends into a request, if that has a field for it. Answers what it has changed. */
export function forge(request: object, choice: number, stranger: string) {
  const fields = fieldsOf(request as Fields).filter(([, , path]) => numbers.test(path) || sellers.test(path))
  if (!fields.length) return undefined
  const [record, name, path] = fields[choice % fields.length]!
  const wrong = wrongNumbers.filter((number) => number !== '-3' || !mayBeBelow.test(path))
  record[name] = sellers.test(path) ? stranger : wrong[choice % wrong.length]
  return `${path}: ${String(record[name])}`
}
