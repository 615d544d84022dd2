/*
 * Checks which country a mobile number is assigned to, and that other texts get none.
 */
import { expect, test } from 'vitest'
import { zoneOfMobile } from './mobile-zone'

// Eleven digits fit only China, ten only Japan; Japan's longer numbers need their hyphens.
test.each([
  ['13800000001', '86'],
  ['23800000001', '86'],
  ['12800000001', undefined],
  ['1380000000', '0081'], // ten digits
  ['138000000011', undefined],
  ['090-123-4567', '0081'],
  ['03-1234-5678', '0081'],
  ['090-1234-5678', '0081'],
  ['0901-234-5678', undefined],
  ['09012345678', undefined],
  ['090 1234 5678', undefined],
  ['13800000001\n', undefined],
])('%j is a number of %s', (mobile, area) => expect(zoneOfMobile(mobile)?.area).toBe(area))
