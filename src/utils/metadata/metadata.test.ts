/*
 * Runs `withoutMetadata` on files made in memory and either searches the result for what must be
 * gone or compares it byte by byte. Photos come from sharp; films and other pictures are put
 * together by small helpers from just the parts that the cleaners look at. Where a cleaner empties
 * parts instead of cutting them out, the expected file comes from the same helper with zeros of
 * equal length, so one comparison checks both content and places.
 */
import sharp from 'sharp'
import { describe, expect, test } from 'vitest'
import { withoutMetadata } from '.'

const CAMERA = 'Secret camera'
/**
 * The numbers are fractions for degrees, minutes and seconds: 2222/100 is 22.22 seconds.
 */
const exif = {
  IFD0: { Make: CAMERA },
  IFD3: {
    GPSLatitudeRef: 'N',
    GPSLatitude: '31/1 14/1 2222/100',
    GPSLongitudeRef: 'E',
    GPSLongitude: '121/1 28/1 0/1',
  },
}
const xmp = `<x:xmpmeta xmlns:x="adobe:ns:meta/"><rdf:RDF xmlns:rdf="http://www.w3.org/1999/02/22-rdf-syntax-ns#"><rdf:Description xmlns:tiff="http://ns.adobe.com/tiff/1.0/" tiff:Make="${CAMERA}"/></rdf:RDF></x:xmpmeta>`

/** A photo that was taken with the phone held upright. */
const photo = (format: 'jpeg' | 'png' | 'webp' | 'avif') =>
  sharp({
    create: { width: 64, height: 48, channels: 3, background: '#37c2bb', noise: { type: 'gaussian', sigma: 30 } },
  })
    .withMetadata({ orientation: 6 })
    .withExifMerge(exif)
    .withXmp(xmp)
    .toFormat(format)
    .toBuffer()
/**
 * The type says nothing about the format, which must be told from the first bytes alone.
 */
const clean = async (...parts: BlobPart[]) =>
  Buffer.from(await (await withoutMetadata(new Blob(parts, { type: 'image/x' }))).arrayBuffer())
const pixels = (picture: Buffer) => sharp(picture).raw().toBuffer()

describe('a photo tells neither place nor camera, and is turned and coded as before', () => {
  test.for(['jpeg', 'png', 'webp', 'avif'] as const)('%s', async (format) => {
    const original = await photo(format)
    // Without this, the search below would also succeed if the name had never been written in a
    // readable form.
    expect(original.includes(CAMERA)).toBe(true)
    const cleaned = await clean(original)
    expect(cleaned.includes(CAMERA)).toBe(false)
    const { orientation, xmp, icc } = await sharp(cleaned).metadata()
    const before = await sharp(original).metadata()
    // XMP that was filled with zeros instead of being cut out still counts as present, so its
    // bytes are looked at.
    expect([orientation, icc, xmp?.some(Boolean) ?? false]).toEqual([before.orientation, before.icc, false])
    expect(await pixels(cleaned)).toEqual(await pixels(original))
    // The short EXIF data written for the orientation must itself be read and kept the second
    // time.
    expect(await clean(cleaned)).toEqual(cleaned)
  })

  test('JPEG with a second picture, a small one of what was cropped, a comment and filled up segments', async () => {
    const original = await photo('jpeg')
    // The first two 0xff only fill up. The length 0x0f counts itself and the name: 2 + 13 = 15.
    const comment = Buffer.from(`\xff\xff\xff\xfe\0\x0f${CAMERA}`, 'latin1')
    // It has the marker of the JFIF header, which is kept, so only the name at its start tells
    // them apart.
    const small = Buffer.from(`\xff\xe0\0\x14JFXX\0${CAMERA}`, 'latin1')
    const cleaned = await clean(original.subarray(0, 2), small, comment, original.subarray(2), await photo('jpeg'))
    expect(cleaned).toEqual(await clean(original))
  })

  test('a JPEG that is cut off', async () => {
    const original = await photo('jpeg')
    for (const length of [3, 30, 400, original.length - 20])
      expect((await clean(original.subarray(0, length))).includes(CAMERA)).toBe(false)
  })
})

/**
 * The length counts the head too: four bytes of content give 12. Latin1 keeps each character one
 * byte.
 */
const box = (name: string, ...content: (string | Buffer)[]): Buffer => {
  const body = Buffer.concat(content.map((part) => Buffer.from(part as string, 'latin1')))
  const head = Buffer.alloc(8)
  head.writeUInt32BE(8 + body.length)
  head.write(name, 4, 'latin1')
  return Buffer.concat([head, body])
}

test('a film, also one beside a photo, keeps its parts where they are, but not the place', async () => {
  // The first part goes into the track, the next two beside it, the others between `moov` and
  // `mdat`. The names inside `mdat` must survive, as they are data and not boxes.
  const film = (...about: Buffer[]) =>
    Buffer.concat([
      box('ftyp', 'qt  '),
      box('moov', box('mvhd', 'head'), box('trak', box('tkhd', 'turned'), about[0]!), about[1]!, about[2]!),
      ...about.slice(3),
      box('mdat', 'meta udta'),
    ])
  const places = [
    box('meta', CAMERA),
    box('udta', box('\xa9xyz', '+31.2+121.5/')),
    box('free', CAMERA),
    box('uuid', CAMERA),
    box('mpvd', CAMERA),
    box('free', CAMERA),
  ]
  const empty = places.map(({ length }) => box('free', Buffer.alloc(length - 8)))
  expect(await clean(film(...places))).toEqual(film(...empty))

  // The first text reads as a box far longer than the file and is emptied up to the end. The
  // second claims 2 bytes, fewer than a head has, and the third is too short for a head, so the
  // file is cut before them.
  for (const rest of [CAMERA, `\0\0\0\x02${CAMERA}`, 'short'])
    expect((await clean(film(...places), rest)).includes(rest.slice(-5))).toBe(false)
  const cutOff = film(...places).subarray(0, -4)
  expect(await clean(cutOff)).toEqual(film(...empty).subarray(0, -4))
})

test('a film loses the way that a camera has recorded beside picture and sound', async () => {
  const numbers = (...list: number[]) => Buffer.from(list.flatMap((one) => [0, 0, one >> 8, one & 255]))
  const track = (kind: string, ...pieces: number[]) => {
    const list = box('stco', numbers(0, pieces.length, ...pieces))
    return box('trak', box('mdia', box('hdlr', numbers(0, 0), kind), box('minf', box('stbl', list))))
  }
  // The list points to byte 51, where the last piece of the way begins; it ends at 56 with the
  // next sound.
  const between = box('gps ', numbers(257, 1, 51, 5))
  const tracks = box('moov', track('vide', 20, 36, 47), track('meta', 27, 41), track('soun', 31, 56), between)
  // The data begins at byte 20, after 12 bytes of `ftyp` and a head of 8. So "picture" is at 20,
  // "+31." at 27 and "sound" at 31.
  const film = (data: string) => Buffer.concat([box('ftyp', 'mp42'), box('mdat', data), tracks])
  expect(await clean(film('picture+31.soundimage+121.5last+31.2end'))).toEqual(
    film('picture\0\0\0\0soundimage\0\0\0\0\0\0last\0\0\0\0\0end'),
  )
})

test.for([
  ['JPEG XL', 'JXL ', 'jxlc'],
  ['JPEG 2000', 'jP  ', 'jp2c'],
] as const)('%s keeps nothing but the picture', async ([, first, picture]) => {
  const file = (about: Buffer) => Buffer.concat([box(first, '\r\n'), about, box(picture, 'shown')])
  const about = box('Exif', CAMERA)
  expect(await clean(file(about))).toEqual(file(box('free', Buffer.alloc(about.length - 8))))
})

test('a film that was turned into WebM keeps its parts where they are, but neither its place nor the way below the picture', async () => {
  /** With a length of eight bytes, as most programs write it; browsers leave it open while they record. */
  const part = (id: string, content: string | Buffer, length = content.length) => {
    // A first byte of 1 has seven leading zeros, so seven more bytes follow. Only the last two are
    // filled, enough for 65535.
    const size = Buffer.from([1, 0, 0, 0, 0, 0, length >> 8, length & 255])
    return Buffer.concat([
      Buffer.from(id, 'hex'),
      length < 0 ? Buffer.from([255]) : size,
      Buffer.from(content as string, 'latin1'),
    ])
  }
  const track = (number: number, kind: number) =>
    part('ae', Buffer.concat([part('d7', Buffer.from([number])), part('83', Buffer.from([kind]))]))
  // The track's number comes first, in one byte: 0x83 is track 3, whose kind 17 is neither picture
  // nor sound.
  const moment = (track: number, what: string) => `${String.fromCharCode(0x80 + track)}\0\0\0${what}`
  const film = (length: number | undefined, ...[tags, way, longWay]: Buffer[]) => {
    const piece = [part('e7', '\0'), part('a3', moment(1, 'picture')), way!, part('a3', moment(2, 'sound')), longWay!]
    const tracks = part('1654ae6b', Buffer.concat([track(1, 1), track(2, 2), track(3, 17)]))
    const parts = [tracks, part('1f43b675', Buffer.concat(piece), length), tags!, part('1c53bb6b', 'index')]
    return Buffer.concat([part('1a45dfa3', 'webm'), part('18538067', Buffer.concat(parts), length)])
  }
  const secrets = [
    part('1254c367', 'LOCATION +31.2+121.5/'),
    part('a3', moment(3, '+31.2')),
    part('a0', part('a1', moment(3, '+31.2'))),
  ]
  // The id takes one byte and the length eight: a part of 18 bytes becomes 9 zeros behind a head
  // of 9.
  const empty = secrets.map(({ length }) => part('ec', Buffer.alloc(length - 9)))
  // With undefined, `part` writes the true length, with -1 the single byte that leaves it open.
  for (const length of [undefined, -1]) {
    // Read as an element, "+31.2" would need three bytes for its id and three for its length, but
    // has only five, so the film ends before it.
    expect(await clean(film(length, ...secrets), '+31.2')).toEqual(film(length, ...empty))
    expect(await clean(film(length, ...secrets).subarray(0, -2))).toEqual(film(length, ...empty).subarray(0, -2))
  }
})

test('GIF and BMP stay as they are', async () => {
  for (const file of ['GIF89a', 'BM6\0']) {
    const bytes = Buffer.from(file, 'latin1')
    expect(await clean(bytes)).toEqual(bytes)
  }
})

test('any other file is not given away, such as the raw data of a camera, a file of a photo editor or a drawing', async () => {
  const tiff = await sharp(await photo('png'))
    .tiff()
    .toBuffer()
  // The last one begins like a WebP file and differs only in the name at byte 8.
  for (const file of [tiff, '', 'IIRO', 'FUJIFILMCCD-RAW', '8BPS', '%PDF-1.7', '<svg>', '\x8bJNG', 'RIFF\0\0\0\0AVI '])
    await expect(clean(file)).rejects.toThrow('may tell their place')
})
