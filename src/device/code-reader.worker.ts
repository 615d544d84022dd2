import { type ReadInputBarcodeFormat, type ReadResult, prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'
import wasm from 'zxing-wasm/reader/zxing_reader.wasm?url'
import type { Code, ReadAnswer, ReadRequest } from './code-reader'

const formatNames: Record<string, ReadInputBarcodeFormat> = {
  QR: 'QRCode',
  Code128: 'Code128',
  Code39: 'Code39',
  Code93: 'Code93',
  Codabar: 'Codabar',
  'EAN-13': 'EAN13',
  'EAN-8': 'EAN8',
  ITF14: 'ITF14',
  'UPC-A': 'UPCA',
  UPC_E: 'UPCE',
  PDF417: 'PDF417',
  Aztec: 'Aztec',
  DataMatrix: 'DataMatrix',
}
const ready = prepareZXingModule({ overrides: { locateFile: () => wasm }, fireImmediately: true })

/** The two American codes read as what is printed under them, not as the European number that they stand for. */
function textOf({ format, text, extra }: ReadResult): string {
  if (format === 'UPCE') return JSON.parse(extra).UPCE
  return ['UPCA', 'EAN13'].includes(format) ? text.replace(/^0(?=\d{12}$)/, '') : text
}

/**
 * The first half of a long barcode looks like a whole short one while the rest is still outside the picture. It ends at most
 * 8 % of its length before the edge; a real short one has an empty margin of 10 %.
 */
function mayBeHalf({ format, position }: ReadResult, { width, height }: ImageData) {
  if (!['UPCE', 'EAN8'].includes(format)) return false
  const { topLeft, topRight } = position
  const length = Math.hypot(topRight.x - topLeft.x, topRight.y - topLeft.y)
  const margins = Object.values(position).flatMap(({ x, y }) => [x, y, width - x, height - y])
  return Math.min(...margins) < 0.1 * length
}

/** Reads the codes in a picture. Of several the one nearest to the middle counts, at which the user aims. */
async function read({ image, formats, isFilmed }: ReadRequest): Promise<Code | undefined> {
  await ready
  const wanted = formats.flatMap((name) => formatNames[name] ?? [])
  const codes = await readBarcodes(image, {
    formats: wanted.length ? wanted : Object.values(formatNames),
    // In how many lines a barcode has to read the same: a film soon shows it better, a photo never.
    minLineCount: isFilmed ? 8 : 2,
  })
  const distance = ({ position: { topLeft, bottomRight } }: ReadResult) =>
    Math.hypot(topLeft.x + bottomRight.x - image.width, topLeft.y + bottomRight.y - image.height)
  const [code] = codes.filter((code) => !isFilmed || !mayBeHalf(code, image)).sort((a, b) => distance(a) - distance(b))
  return code && { text: textOf(code), isCertain: code.format === 'QRCode' }
}

addEventListener('message', async ({ data }: MessageEvent<ReadRequest>) => {
  let answer: ReadAnswer
  try {
    answer = { code: await read(data) }
  } catch (error) {
    answer = { error: String(error) }
  }
  postMessage(answer)
})
