import { expect, test } from 'vitest'
import { parseUrl, toUrl } from './address'
import { propsOf, readTypedProps } from './props'

const page = {
  props: { id: {}, type: {}, open: {}, filter: {} },
  propTypes: { type: 'number', open: 'boolean', filter: 'object' },
} as const
const given = (address: string) => propsOf(page, readTypedProps(page, parseUrl(address).query))

test.for([
  ['a page of the app', toUrl('a', { id: '7', type: 2, open: false, filter: { shops: ['1'] } })],
  ['a link from outside', 'a?id=7&type=2&open=false&filter=%7B%22shops%22%3A%5B%221%22%5D%7D&innerHTML=%3Cb%3E'],
])('%s gives a page what it declares, in its types', ([, address]) =>
  expect(given(address!)).toEqual({ id: '7', type: 2, open: false, filter: { shops: ['1'] } }),
)

test('what a page cannot read counts as missing', () =>
  expect(given('a?id=7&type=x&open=&filter=%7B')).toEqual({ id: '7' }))
