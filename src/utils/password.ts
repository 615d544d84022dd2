const CLASSES = ['ABCDEFGHIJKLMNOPQRSTUVWXYZ', 'abcdefghijklmnopqrstuvwxyz', '1234567890']

/** An even draw from 0 to limit - 1 that nobody can foresee. */
function draw(limit: number): number {
  const fair = 2 ** 32 - (2 ** 32 % limit)
  for (;;) {
    const [value] = crypto.getRandomValues(new Uint32Array(1))
    if (value! < fair) return value! % limit
  }
}

/** The classes of characters share the password evenly, in random order. */
export function randPassword(length = 6, classes: readonly string[] = CLASSES): string {
  const offset = draw(length)
  const places = Array.from({ length }, (_, place) => place)
  let password = ''
  while (places.length) {
    const [place] = places.splice(draw(places.length), 1)
    const characters = classes[(place! + offset) % classes.length]!
    password += characters[draw(characters.length)]
  }
  return password
}
