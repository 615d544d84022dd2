import { type Bytes, textAt, viewOf } from './bytes'

/** Bytes that take the place of others, so that whatever a file says about the places of its parts stays right. */
interface Patch {
  at: number
  bytes: Bytes
}
interface Box {
  name: string
  start: number
  /** Where its content begins. */
  body: number
  end: number
}

/**
 * Reads the head of a box, which needs 16 bytes at most. `left` is what remains of the file or of the box around it: a film
 * may be cut off.
 */
function readHead(head: Bytes, start: number, left: number): Box | undefined {
  if (head.length < 8) return
  const view = viewOf(head)
  const size = view.getUint32(0)
  const isLong = size === 1 && head.length >= 16
  const length = isLong ? Number(view.getBigUint64(8)) : size || left
  const body = start + (isLong ? 16 : 8)
  if (length < body - start || left < body - start) return
  return { name: textAt(head, 4, 4), start, body, end: start + Math.min(length, left) }
}
function boxesIn(bytes: Bytes, from = 0, to = bytes.length): Box[] {
  const boxes: Box[] = []
  for (let box; (box = readHead(bytes.subarray(from, to), from, to - from)); from = box.end) boxes.push(box)
  return boxes
}

/** Makes a box empty: players skip those named "free". */
const emptied = ({ start, body, end }: Box): Patch[] => [
  { at: start + 4, bytes: Uint8Array.from([0x66, 0x72, 0x65, 0x65]) },
  { at: body, bytes: new Uint8Array(end - body) },
]

/** What a film and its tracks say about themselves: place, time and camera. To delete it, some apps only call it "free". */
const about = ['udta', 'meta', 'uuid', 'free', 'skip']
function aboutFilm(film: Bytes): Patch[] {
  const inside = (from: number, to: number): Patch[] =>
    boxesIn(film, from, to).flatMap((box) =>
      box.name === 'trak' ? inside(box.body, box.end) : about.includes(box.name) ? emptied(box) : [],
    )
  return inside(0, film.length)
}

/** Reads numbers of different lengths, one after the other. */
function reader(bytes: Bytes, at: number) {
  const view = viewOf(bytes)
  return (length: number) => {
    let value = 0
    for (const end = at + length; at < end; at++) value = value * 256 + view.getUint8(at)
    return value
  }
}

/** The tracks of a film that are seen or heard. Others go with it, such as the way that an action camera has recorded. */
const playedTracks = ['vide', 'soun', 'auxv', 'pict']
/** Where in the file the pieces of all tracks begin. */
function piecesIn(film: Bytes) {
  const part = (box: Box | undefined, ...names: string[]) =>
    box && boxesIn(film, box.body, box.end).find(({ name }) => names.includes(name))
  const tracks = boxesIn(film).filter(({ name }) => name === 'trak')
  const pieces = tracks.flatMap((track) => {
    const media = part(track, 'mdia')
    const kind = part(media, 'hdlr')
    const list = part(part(part(media, 'minf'), 'stbl'), 'stco', 'co64')
    if (!kind || !list) return []
    const isPlayed = playedTracks.includes(textAt(film, kind.body + 8, 4))
    const width = list.name === 'co64' ? 8 : 4
    const next = reader(film, list.body + 8)
    const length = Math.max(0, Math.floor((list.end - list.body - 8) / width))
    return Array.from({ length }, () => ({ at: next(width), isPlayed }))
  })
  // Dashboard cameras write their way between the pieces, and a list of where it stands, each time with its length.
  const way = boxesIn(film)
    .filter(({ name }) => name === 'gps ')
    .flatMap(({ body, end }) => {
      const length = Math.max(0, Math.floor((end - body - 8) / 8))
      return Array.from({ length }, (_, index) => ({ at: reader(film, body + 8 + index * 8)(4), isPlayed: false }))
    })
  return [...pieces, ...way]
}
/** Empties the pieces that aren't played: each ends where the next one begins, or with the film's data. */
function unplayed(pieces: ReturnType<typeof piecesIn>, data: Box[]): Patch[] {
  const sorted = pieces.toSorted((one, other) => one.at - other.at || Number(one.isPlayed) - Number(other.isPlayed))
  return sorted.flatMap(({ at, isPlayed }, index) => {
    const around = data.find(({ body, end }) => body <= at && at < end)
    if (isPlayed || !around) return []
    return { at, bytes: new Uint8Array(Math.min(sorted[index + 1]?.at ?? Infinity, around.end) - at) }
  })
}

/** The ids of a picture's parts that aren't pictures: EXIF data, and texts such as XMP. */
function idsAbout(meta: Bytes, list: Box): Set<number> {
  const isLong = meta[list.body]! > 0
  const ids = boxesIn(meta, list.body + (isLong ? 8 : 6), list.end).map(({ body }) => {
    const idLength = meta[body]! > 2 ? 4 : 2
    return { id: reader(meta, body + 4)(idLength), kind: textAt(meta, body + 4 + idLength + 2, 4) }
  })
  return new Set(ids.filter(({ kind }) => ['Exif', 'mime', 'uri '].includes(kind)).map(({ id }) => id))
}

/** Where a part may lie: anywhere in the file, or in the list's own box. A third way is for tiles of pictures. */
const [IN_FILE, IN_LIST] = [0, 1]
/** Where in the file the parts with these ids lie. `data` is where the list's own box is. */
function placesOf(ids: Set<number>, meta: Bytes, { body }: Box, data: number) {
  const version = meta[body]!
  const next = reader(meta, body + 4)
  const [lengths, more] = [next(1), next(1)]
  const [offsetLength, lengthLength, baseLength, indexLength] = [lengths >> 4, lengths & 15, more >> 4, more & 15]
  const places: { at: number; length: number }[] = []
  for (let left = next(version < 2 ? 2 : 4); left > 0; left--) {
    const id = next(version < 2 ? 2 : 4)
    const method = version > 0 ? next(2) & 15 : IN_FILE
    next(2)
    const base = next(baseLength) + (method === IN_LIST ? data : 0)
    for (let extents = next(2); extents > 0; extents--) {
      if (version > 0) next(indexLength)
      const at = base + next(offsetLength)
      const length = next(lengthLength)
      if (ids.has(id) && method <= IN_LIST) places.push({ at, length })
    }
  }
  return places
}

/**
 * What a picture says about itself. `start` is where in the file its list of parts lies. Undefined if it is no picture.
 */
function aboutPicture(meta: Bytes, start: number): Patch[] | undefined {
  const boxes = boxesIn(meta, 4)
  const [list, places, data] = ['iinf', 'iloc', 'idat'].map((wanted) => boxes.find(({ name }) => name === wanted))
  if (!list || !places) return
  const ids = idsAbout(meta, list)
  return placesOf(ids, meta, places, start + (data?.body ?? 0)).map(({ at, length }) => ({
    at,
    bytes: new Uint8Array(length),
  }))
}

/** The parts of a file that show something. Others are about it, or the short film beside a photo. */
const shown = [...'ftyp styp moov moof mfra sidx mdat imda jxlc jxlp jxll jp2h jp2c'.split(' '), 'JXL ', 'jP  ']

/**
 * The parts of a film (MP4, MOV) or of a picture in such boxes (HEIC, AVIF, JPEG XL), as many and as long as before.
 * Behind the last one cameras may have written where they were.
 */
export async function cleanBoxes(file: Blob): Promise<BlobPart[]> {
  const read = async (from: number, to: number) => new Uint8Array(await file.slice(from, to).arrayBuffer())
  const patches: Patch[] = []
  const pieces: ReturnType<typeof piecesIn> = []
  const data: Box[] = []
  let at = 0
  for (let box; (box = readHead(await read(at, at + 16), at, file.size - at)); at = box.end) {
    const { name, body, end } = box
    const moved = ({ at, bytes }: Patch) => ({ at: at + body, bytes })
    if (name === 'mdat') data.push(box)
    else if (name === 'moov') {
      const film = await read(body, end)
      patches.push(...aboutFilm(film).map(moved))
      pieces.push(...piecesIn(film))
    } else if (name === 'meta') patches.push(...(aboutPicture(await read(body, end), body) ?? emptied(box)))
    else if (!shown.includes(name)) patches.push(...emptied(box))
  }
  patches.push(...unplayed(pieces, data))
  const parts: BlobPart[] = []
  let done = 0
  for (const { at, bytes } of patches.sort((one, other) => one.at - other.at)) {
    parts.push(file.slice(done, at), bytes)
    done = at + bytes.length
  }
  return [...parts, file.slice(done, at)]
}
