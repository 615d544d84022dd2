import { draw } from '../pictures/draw.ts'
import type { World } from './world.ts'

/**
 * The items that look like the photo. Pictures of the sandbox's goods resemble those of the same shape, and the same
 * model comes first. A tiny uploaded photo resembles nothing, any other one all bags.
 */
export function shownIn<Item>(
  { objects }: World,
  photo: string,
  items: Item[],
  told: (item: Item) => { picture?: string; category: unknown },
): Item[] {
  const [, look, shape] = /\/storage\/goods\/(([a-z]+)-[^/]+)/.exec(photo) ?? []
  if (shape) {
    const has = (part: string) => (item: Item) => told(item).picture?.includes(part) ?? false
    const isSame = has(`/${look}/`)
    return items.filter(has(`/${shape}-`)).sort((one, other) => Number(isSame(other)) - Number(isSame(one)))
  }
  const taken = [...objects].find(([key]) => photo.includes(key))?.[1]
  return taken && taken.bytes.length < 1000 ? [] : items.filter((item) => String(told(item).category) === '1')
}

/** The file behind a picture's address. */
export function pictureAt({ objects }: World, address: string): Uint8Array | undefined {
  const key = decodeURIComponent(new URL(address, 'http://sandbox').pathname.replace(/^\/storage\//, ''))
  const drawing = draw(key)
  return objects.get(key)?.bytes ?? (drawing ? Buffer.from(drawing) : undefined)
}
