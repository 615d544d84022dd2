import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { findBarriers } from './barriers'
import { goThrough, openSweep, patient } from './driver'
import { findGaps } from './empty-fields'
import { findCuts, markup } from './long-texts'
import { pages, queries } from './queries'
import { servers } from './watch'

/** Changes the data of all answers. */
export const changed = (change: (data: unknown) => unknown) => (phone: Page) =>
  phone.route(servers, async (route) => {
    if (route.request().resourceType() === 'image') return route.continue()
    const response = await route.fetch()
    const { data, ...answer } = await response.json()
    await route.fulfill({ response, json: { ...answer, data: change(data) } })
  })

/** A prop that a link from outside might contain: an element that took it over would run it. */
const attack = { innerHTML: markup }

interface Weather {
  user?: string
  /** Changes the server's answers once the app has started. */
  change?: (phone: Page) => Promise<unknown>
  /** The codes with which the servers refuse requests in this weather. Any other refusal is a fault. */
  refusals?: number[]
  /** Also checks whether people can read and use the pages. */
  barriers?: boolean
}

/**
 * Checks that each page can be opened, whatever the servers answer. Each kind of weather has a file of its own,
 * because files run at the same time.
 */
export const sweep = ({ user, change, refusals, barriers }: Weather) =>
  test('every page stands', patient, async () => {
    const faults = await goThrough(pages, async () => {
      const { phone, open, closeOthers, takeFaults } = await openSweep({ user, refusals })
      await change?.(phone)
      return async (path) => {
        await open(path, { ...queries[path], ...attack }, 'pages/error/index')
        const found = [
          ...(await findGaps(phone)).map((gap) => `shows ${gap}`),
          ...(await findCuts(phone)).map((cut) => `cuts off ${cut}`),
          ...(barriers ? await findBarriers(phone) : []),
        ]
        await closeOthers()
        return [...found, ...takeFaults()].map((fault) => `${path}: ${fault}`)
      }
    })
    expect(faults).toEqual([])
  })
