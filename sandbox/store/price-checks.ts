import type { Style } from '../constants/styles.ts'

/** The photos, words and items that users have searched for, the latest first. */
interface PriceChecks {
  photos: { userId: string; imageUrl: string; category: number; time: number }[]
  words: { userId: string; words: string }[]
  /** The items whose official price was looked up, and in `market` those whose market price was. */
  looks: Look[]
  market: Look[]
}
export interface Look {
  userId: string
  style: Style
  time: number
}

export const noChecks = (): PriceChecks => ({ photos: [], words: [], looks: [], market: [] })

/** The styles that were looked up, each once and the latest first. */
export const latestStyles = (looks: Look[]) =>
  [...new Map(looks.toReversed().map((look) => [look.style, look]))]
    .map(([, look]) => look)
    .sort((one, other) => other.time - one.time)

/** The styles that were looked up in the last days, the most popular first. */
export function ranking(looks: Look[], days: number) {
  const counts = new Map<Style, number>()
  for (const { style, time } of looks)
    if (time > Date.now() - days * 86_400_000) counts.set(style, (counts.get(style) ?? 0) + 1)
  return [...counts].sort(([, one], [, other]) => other - one).map(([style]) => style)
}

export function timeSinceLookup(time: number) {
  const minutes = Math.floor((Date.now() - time) / 60_000)
  return minutes < 60
    ? `${Math.max(1, minutes)}分钟前有人查过`
    : minutes < 1440
      ? `${Math.floor(minutes / 60)}小时前有人查过`
      : `${Math.floor(minutes / 1440)}天前有人查过`
}
