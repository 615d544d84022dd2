import { readFileSync, readdirSync } from 'node:fs'
import { expect, test } from 'vitest'

const textOf = (folder: string) =>
  readdirSync(folder)
    .map((name) => readFileSync(`${folder}/${name}`, 'utf8'))
    .join('\n')

/** The operations that roads/saving doesn't test, and why. */
const elsewhere: Record<string, string> = {
  AddPurchaseRecord: 'no operation finds it again, so the user is asked',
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
  const forms = [...textOf('src/services').matchAll(/: (?:edits|creates)\([^]*?'\/[^']*\/(\w+)'/g)].map(
    ([, name]) => name!,
  )
  const roads = textOf('roads/saving')
  expect(forms.length).toBeGreaterThan(50)
  expect(forms.filter((name) => !roads.includes(name) && !elsewhere[name])).toEqual([])
})
