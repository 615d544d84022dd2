import { appConfig } from '@/configs'
import { isAwaiting } from '@/device/server-call'
import { hasSystemLayer, openPages } from '@/shell'
import { useAppStore } from '@/store/app'
import { entries } from './pushed-page'

const LOOK_AGAIN = 500

/** What a reload would interrupt: a web page, a camera or video, a field that the user is about to fill, a message, pages that move. */
const doings = '.web-page, video, :is(input, textarea):focus, .toast, .toast-mask, .shell.busy'

/**
 * Whether a reload would lose nothing. Other pages than the first one have filters, dates or choices, which begin anew
 * with them.
 */
function isIdle() {
  const paths = openPages().map(({ route }) => route.path)
  return (
    (`${paths}` === appConfig.initialPage || `${paths}` === useAppStore().getLoginPath) &&
    !isAwaiting() &&
    !hasSystemLayer() &&
    !document.querySelector(`${entries}, ${doings}`)
  )
}

/** Without a connection a browser would show its own page instead of the app. */
const isReachable = () =>
  fetch(location.pathname, { cache: 'no-store' }).then(
    ({ ok }) => ok,
    () => false,
  )

/** Loads the app again, as soon as that loses nothing. Only that brings back a lost database. */
export async function reloadWhenIdle() {
  while (!(isIdle() && (await isReachable()) && isIdle())) await new Promise((done) => setTimeout(done, LOOK_AGAIN))
  location.reload()
}
