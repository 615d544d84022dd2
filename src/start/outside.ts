// What may open from outside the app. Loaded with the first address that others have written.
import needy from 'virtual:needy-pages'
import { routes } from '@/pages'
import { session } from '@/utils/request/session'

export { openWeb } from '@/utils/open-web'

/**
 * Pages that answer another one or show a web address, and those that only the about page leads to: the test versions, and
 * the log of failed requests, which may hold what former users of the phone have seen.
 */
const inner = /^pages\/(picker-pages|global-pages|scan|versions|error|webview(-nv)?)\//
/**
 * Pages for who isn't signed in. All others would show him what the app still knows of the former user. And from these,
 * who is signed in would take himself for signed out, and leave the phone to others.
 */
const forStrangers = /^pages\/(login|nvue-login|register|apply-in)\//

/** Dialogs would lie over what the user does, and needy pages lack what they show: an address brings only ids. */
export const mayOpen = (path: string) =>
  routes.some((route) => route.path === path && !route.transparent && !route.nameless) &&
  !needy.includes(path) &&
  !inner.test(path) &&
  !!session.token() !== forStrangers.test(path)
