const CLASSES = ['ABCDEFGHIJKLMNOPQRSTUVWXYZ', 'abcdefghijklmnopqrstuvwxyz', '1234567890']

/** A random number from 0 to limit - 1, each equally likely. */
function randomBelow(limit: number): number {
  const evenLimit = 2 ** 32 - (2 ** 32 % limit)
  for (;;) {
    const [value] = crypto.getRandomValues(new Uint32Array(1))
    if (value! < evenLimit) return value! % limit
  }
}

/** A random password that has about as many capital letters as small letters and digits. */
export function randPassword(length = 6, classes: readonly string[] = CLASSES): string {
  const offset = randomBelow(length)
  const places = Array.from({ length }, (_, place) => place)
  let password = ''
  while (places.length) {
    const [place] = places.splice(randomBelow(places.length), 1)
    const characters = classes[(place! + offset) % classes.length]!
    password += characters[randomBelow(characters.length)]
  }
  return password
}
