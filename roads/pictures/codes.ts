/*
 * Makes photos of barcodes and gives one to the app's scanner, by way of the album button and not
 * the camera. The photo is finished before the caller opens the scanner, which therefore doesn't
 * stay open meanwhile.
 */
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import type { Page } from 'playwright-core'
import sharp from 'sharp'
import { type WriteInputBarcodeFormat, prepareZXingModule, writeBarcode } from 'zxing-wasm/writer'
import { choosePictures } from '../hands'
import { pageOnTop } from '../phone'

const wasm = readFileSync(createRequire(import.meta.url).resolve('zxing-wasm/writer/zxing_writer.wasm'))
// The binary comes from the disk, so it needs no download. Copying it gives a buffer of exactly
// its size, as a Node Buffer may be a view into a larger one.
prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(wasm).buffer } })

/** A photo of a label with a code: slightly turned and blurred, on a table. */
export async function photoOf(format: WriteInputBarcodeFormat, text: string) {
  const { image, error } = await writeBarcode(text, { format, scale: 4, addQuietZones: true })
  if (!image) throw new Error(error)
  const label = await sharp(Buffer.from(await image.arrayBuffer()))
    .flatten({ background: '#fff' })
    .resize({ width: 620, height: 620, fit: 'inside' })
    .rotate(4, { background: '#f4f1ec' })
    .png()
    .toBuffer()
  // Turned by 4 degrees, a square label of 620 takes up about 662, which fits on the table of
  // 1080, where composite centres it.
  return sharp({ create: { width: 1080, height: 1920, channels: 3, background: '#8d7a66' } })
    .composite([{ input: label }])
    .blur(0.8)
    .jpeg({ quality: 80 })
    .toBuffer()
}

/** Scans a label from a photo, once `act` has opened the scanner. */
export async function scanLabel(phone: Page, text: string, act: () => Promise<unknown>) {
  const label = { name: 'label.jpg', mimeType: 'image/jpeg', buffer: await photoOf('QRCode', text) }
  await act()
  await choosePictures(phone, label, () =>
    pageOnTop(phone, 'pages/scan/scan').getByRole('button', { name: '从相册选择', exact: true }).tap(),
  )
}
