import { type Bytes, viewOf } from './bytes'

interface Element {
  id: number
  start: number
  /** Where its content begins. */
  body: number
  end: number
}

/** The film, and its parts that have parts of their own: the head, the tracks, and each piece of the film. */
const opened = [0x18538067, 0x1549a966, 0x1654ae6b, 0x1f43b675]
const TRACK = { id: 0xae, number: 0xd7, kind: 0x83 }
/** Pictures and sound. */
const playedKinds = [1, 2]
/** What a track shows at a moment, alone or in a group with its length. */
const [MOMENT, GROUP, IN_GROUP] = [0xa3, 0xa0, 0xa1]
/** What players need beside these: the file's kind, where its parts lie, its clock, its length and who has written it. */
const needed = [0x1a45dfa3, 0x114d9b74, 0x1c53bb6b, 0x2ad7b1, 0x4489, 0x4d80, 0x5741, 0xe7, 0xa7, 0xab]
const shown = [...opened, ...needed, TRACK.id, MOMENT, GROUP]

const valueOf = (digits: Bytes, first = 0) => digits.reduce((value, digit) => value * 256 + digit, first)
/** Reads a number that tells its own length: the first byte begins with as many zeros as others follow. */
function numberAt(film: Bytes, at: number) {
  const length = Math.clz32(film[at] ?? 0) - 23
  return { next: at + length, value: valueOf(film.subarray(at + 1, at + length), film[at]! & (0xff >> length)) }
}

/** The elements one after the other, also those in an opened one, whose length a browser may not have known. */
function elementsIn(film: Bytes, from = 0, to = film.length): Element[] {
  const elements: Element[] = []
  while (film[from]) {
    const { next } = numberAt(film, from)
    const { next: body, value: length } = numberAt(film, next)
    if (body > to || !film[next]) break
    const id = valueOf(film.subarray(from, next))
    const end = Math.min(body + length, to) // a film may be cut off
    elements.push({ id, start: from, body, end })
    from = opened.includes(id) ? body : end
  }
  return elements
}

/** Makes an element empty, but as long as before: players skip it. */
function empty(film: Bytes, { start, end }: Element) {
  const length = end - start
  film.fill(0, start, end)
  film[start] = 0xec
  if (length < 9) film[start + 1] = 0x80 + length - 2
  else {
    film[start + 1] = 1
    viewOf(film).setUint32(start + 5, length - 9)
  }
}

/**
 * The parts of a film (WebM, Matroska) that are seen or heard, where they were. Whoever turns a phone's film into one of
 * these gets its place as well, and what a camera has written below the picture.
 */
export function cleanWebm(film: Bytes): Bytes[] {
  const elements = elementsIn(film)
  const played = elements.flatMap(({ id, body, end }) => {
    const fields = id === TRACK.id ? elementsIn(film, body, end) : []
    const [number, kind] = [TRACK.number, TRACK.kind].map((wanted) => {
      const field = fields.find((one) => one.id === wanted)
      return field && valueOf(film.subarray(field.body, field.end))
    })
    return playedKinds.includes(kind!) ? [number] : []
  })
  function isShown({ id, body, end }: Element): boolean {
    if (id === GROUP) return elementsIn(film, body, end).every((part) => part.id !== IN_GROUP || isShown(part))
    return id === MOMENT || id === IN_GROUP ? played.includes(numberAt(film, body).value) : shown.includes(id)
  }
  for (const element of elements) if (!isShown(element)) empty(film, element)
  return [film.subarray(0, elements.at(-1)?.end ?? 0)]
}
