import { draw } from '../pictures/draw.ts'
import type { World } from './world.ts'

/**
 * Answers a function that tells whether an item looks like the photo. Pictures of the sandbox's goods resemble those of
 * the same shape. A tiny uploaded photo resembles nothing, any other one all bags.
 */
export function shownIn(
  { objects }: World,
  photo: string,
): (picture: string | undefined, category: unknown) => boolean {
  const [, shape] = /\/storage\/goods\/([a-z]+)-/.exec(photo) ?? []
  if (shape) return (picture = '') => picture.includes(`/${shape}-`)
  const taken = [...objects].find(([key]) => photo.includes(key))?.[1]
  return taken && taken.bytes.length < 1000 ? () => false : (_, category) => String(category) === '1'
}

/** The file behind a picture's address. */
export function pictureAt({ objects }: World, address: string): Uint8Array | undefined {
  const key = decodeURIComponent(new URL(address, 'http://sandbox').pathname.replace(/^\/storage\//, ''))
  const drawing = draw(key)
  return objects.get(key)?.bytes ?? (drawing ? Buffer.from(drawing) : undefined)
}
