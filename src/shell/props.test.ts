import { expect, test } from 'vitest'
import { parseUrl, toUrl } from './address'
import { propsOf, readTypedProps } from './props'

const page = {
  props: { id: {}, type: {}, open: {}, filter: {} },
  propTypes: { type: 'number', open: 'boolean' },
} as const
const given = (address: string) => propsOf(page, readTypedProps(page, parseUrl(address).query))

test.for([
  [toUrl('a', { id: '7', type: 2, open: false, filter: { shops: ['1'] } }), { filter: { shops: ['1'] } }],
  ['a?id=7&type=2&open=false&innerHTML=%3Cb%3E', {}],
] as const)('%s gives a page what it declares, in its types', ([address, more]) =>
  expect(given(address)).toEqual({ id: '7', type: 2, open: false, ...more }),
)

test('what a page cannot read counts as missing', () => expect(given('a?id=7&type=x&open=')).toEqual({ id: '7' }))
