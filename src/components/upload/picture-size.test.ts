/*
 * Checks to which size pictures are recompressed, with real JPEG files drawn on a canvas.
 */
import { expect, test } from 'vitest'
import { keepFile } from '@/device/files'
import { getImageInfo, recompressImage } from '@/device/images'

async function draw(width: number, height: number) {
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  canvas.getContext('2d')!.fillRect(0, 0, width, height)
  return keepFile(await new Promise<Blob>((done) => canvas.toBlob((picture) => done(picture!), 'image/jpeg')))
}

// The short side counts: 3000 becomes 1920, a factor of 0.64, which makes 2560 of 4000. The
// screenshot's short side of 1080 is below the limit, so its length of 12000 doesn't matter.
test.each([
  ['a photo becomes smaller', [4000, 3000], [2560, 1920]],
  ['a small one does not grow', [1200, 900], [1200, 900]],
  ['a long screenshot stays readable', [1080, 12_000], [1080, 12_000]],
])('%s', async (_, [width, height], [newWidth, newHeight]) => {
  const path = await recompressImage(await draw(width!, height!), { shortSide: 1920 })
  expect(await getImageInfo(path)).toEqual({ width: newWidth, height: newHeight })
})
