/*
 * Fills the price checks with lookups that go back from now. The dice have a fixed name, so
 * people, styles and gaps repeat on each start while the times move along.
 */
import { pictureOf, styles } from '../constants/styles.ts'
import type { Merchant } from '../store/merchant.ts'
import type { World } from '../store/world.ts'
import { dice } from './random.ts'

const HOUR = 3_600_000

/** What the staff has looked up in the last month, among it some photos of the owner. */
export function seedPriceChecks({ priceChecks }: World, { employees }: Merchant) {
  const { pick, whole } = dice('price checks')
  const now = Date.now()
  // 720 hours are 30 days, with gaps of 2 to 6 hours. Both lists draw from the same dice, so one
  // more draw in the first shifts the second. The smaller of two draws favours early styles: of
  // ten, the first has a chance of 19 in 100, the last 1 in 100.
  for (const list of ['looks', 'market'] as const)
    for (let hours = 0.4; hours < 720; hours += whole(2, 6))
      priceChecks[list].push({
        userId: pick(employees).userId,
        style: styles[Math.min(whole(0, styles.length - 1), whole(0, styles.length - 1))]!,
        time: now - hours * HOUR,
      })
  priceChecks.photos.push(
    ...styles.slice(0, 9).map((style, at) => ({
      userId: employees[0]!.userId,
      imageUrl: pictureOf(style),
      category: style.categoryID,
      time: now - (5 + at * 31) * HOUR,
    })),
  )
  priceChecks.words.push(...['Kelly', 'Datejust', '黑色'].map((words) => ({ userId: employees[0]!.userId, words })))
}
