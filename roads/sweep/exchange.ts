import type { Page } from 'playwright-core'
import { changes, operationOf, servers } from './watch'

/**
 * Lets a colleague change a record: from then on the server answers another one, in another state, wherever the first is
 * asked for.
 */
export async function exchangeRecords(phone: Page) {
  let turned: { from: string; to: string } | undefined
  await phone.route(servers, async (route) => {
    const body = route.request().postData()
    if (!turned || !body) return route.fallback()
    const { from, to } = turned
    const postData = body.replaceAll(from, to)
    if (changes.includes(operationOf(route.request()))) return route.fallback({ postData })
    const response = await route.fetch({ postData })
    await route.fulfill({ response, body: (await response.text()).replaceAll(to, from) })
  })
  /** Without records everything is as it was. */
  return (from?: string, to?: string) => void (turned = from && to ? { from, to } : undefined)
}

/** How much has happened to a record already: the one with the least can be changed the most. */
export const pastOf = ({ state }: { state: string }) =>
  state.match(/\b(cancelled|done|waiting|paid|sent|arrived|back|owner|cases|found)\b/g)?.length ?? 0
