// What may open from outside the app. Loaded with the first address that others have written.
import needy from 'virtual:needy-pages'
import { routes } from '@/pages'
import type { PagePath } from '@/shell'
import { session } from '@/utils/request/session'

export { openWeb } from '@/utils/open-web'

/**
 * Pages that answer another one or show a web address, and those that only the about page leads to: the test versions, and
 * the log of failed requests, which may hold what former users of the phone have seen.
 */
const inner = /^pages\/(picker-pages|global-pages|scan|versions|error|webview(-nv)?)\//
/**
 * Pages that leave it to the one below them to say whose money, goods or parcel they change, or to save what is entered.
 * From a link the user wouldn't see whose it is, and might pay into its sender's wallet, or would lose his entries.
 */
const nameless: string[] = [
  'pages/after-sale/logistics',
  'pages/authenticate/cancel/cancel',
  'pages/authenticate/edit/complete',
  'pages/authenticate/edit/out-product',
  'pages/authenticate/fittings/edit/edit',
  'pages/curing/components/cancel',
  'pages/curing/maintain',
  'pages/curing/out-product',
  'pages/customer/edit-follow-type',
  'pages/customer/out-system/edit',
  'pages/customer/out-system/list',
  'pages/customer/score/edit',
  'pages/customer/score/list',
  'pages/customer/wallet/edit',
  'pages/customer/wallet/list',
  'pages/good/detail/components/good-label',
  'pages/good/edit/out-picture',
  'pages/good/other-cost/edit',
  'pages/logistics/edit/edit',
  'pages/logistics/edit/goods-logistics',
  'pages/logistics/edit/logistics',
  'pages/lumea/customer-score/edit',
  'pages/lumea/customer-score/list',
  'pages/peer-allocation/receive/setting',
  'pages/sell/edit/logistics',
  'pages/shifting-parking/logistics-detail/logistics',
] satisfies PagePath[]
/**
 * Pages for who isn't signed in. All others would show him what the app still knows of the former user. And from these,
 * who is signed in would take himself for signed out, and leave the phone to others.
 */
const forStrangers = /^pages\/(login|nvue-login|register|apply-in)\//

/** Dialogs would lie over what the user does, and needy pages lack what they show: an address brings only ids. */
export const mayOpen = (path: string) =>
  routes.some((route) => route.path === path && !route.transparent) &&
  !needy.includes(path) &&
  !inner.test(path) &&
  !nameless.includes(path) &&
  !!session.token() !== forStrangers.test(path)
