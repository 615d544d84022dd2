import type { World } from './world.ts'

/** Tells of an item whether a photo shows one like it. The seeded pictures resemble those of the same shape, a blank photo nothing, any other the bags. */
export function shownIn(
  { objects }: World,
  photo: string,
): (picture: string | undefined, category: unknown) => boolean {
  const [, shape] = /\/storage\/goods\/([a-z]+)-/.exec(photo) ?? []
  if (shape) return (picture = '') => picture.includes(`/${shape}-`)
  const taken = [...objects].find(([key]) => photo.includes(key))?.[1]
  return taken && taken.bytes.length < 1000 ? () => false : (_, category) => String(category) === '1'
}
