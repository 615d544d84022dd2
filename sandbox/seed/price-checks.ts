import type { Merchant, World } from '../store/world.ts'
import { dice } from './random.ts'
import { pictureOf, styles } from './styles.ts'

const HOUR = 3_600_000

/** What the staff looked up in the last month; the owner has searched for photos, too. */
export function seedPriceChecks({ priceChecks }: World, { employees }: Merchant) {
  const { pick, whole } = dice('price checks')
  const now = Date.now()
  for (const list of ['looks', 'market'] as const)
    for (let hours = 0.4; hours < 720; hours += whole(2, 6))
      priceChecks[list].push({ userId: pick(employees).userId, style: styles[Math.min(whole(0, styles.length - 1), whole(0, styles.length - 1))]!, time: now - hours * HOUR })
  priceChecks.photos.push(...styles.slice(0, 9).map((style, at) => ({
    userId: employees[0]!.userId, imageUrl: pictureOf(style), category: style.categoryID, time: now - (5 + at * 31) * HOUR,
  })))
  priceChecks.words.push(...['Kelly', 'Datejust', '黑色'].map((words) => ({ userId: employees[0]!.userId, words })))
}

/** What dealers write below their pictures. */
const notes = ['95新 全套 急出', '现货 可小刀', '求同款，价格好说', '刚收的，带购买小票', '98新 只差防尘袋', '']

/** Pictures that a peer has sent to the dealers' group: one of most bags, many of one. */
export function seedGroupPictures(world: World, { employees }: Merchant) {
  const { pick, whole } = dice('group pictures')
  const [sender] = employees
  let time = Date.now() - 90_000
  for (const [at, style] of styles.filter(({ categoryID }) => categoryID === 1).entries())
    for (let count = at === 1 ? 8 : at % 3; count > 0; count--) {
      world.groupPictures.push({ id: `G${10_001 + world.groupPictures.length}`, userId: sender!.userId, url: pictureOf(style).replace('/0.', `/${count % 4}.`), text: pick(notes), time })
      time -= whole(2, 26) * HOUR
    }
}
