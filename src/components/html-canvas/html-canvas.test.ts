/*
 * Draws real page parts to pictures and judges them by single pixels. A part is put into the
 * component's slot and attached to the page, setDomId asks for it by its id, and the picture or an
 * error arrives in the event on-image-create. The picture is then decoded and painted on a second
 * canvas, because pixels can be read only there. The last test looks at the QR code alone.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { h } from 'vue'
import '@/styles/base.css'
import Qrcode from '../qrcode/qrcode.vue'
import HtmlCanvas from './html-canvas.vue'

/** The colour of a picture's pixel, counted in parts of its size. */
async function pixel(base64: string, x: number, y: number) {
  const image = new Image()
  image.src = base64
  // Before decoding has finished the picture has no size, and there would be nothing to paint.
  await image.decode()
  const canvas = new OffscreenCanvas(image.width, image.height)
  const pen = canvas.getContext('2d')!
  pen.drawImage(image, 0, 0)
  // As x and y are parts of the size, a spot stays the same whatever the resolution of the
  // picture. The result is red, green, blue and opacity, each from 0 to 255.
  return [...pen.getImageData(image.width * x, image.height * y, 1, 1).data]
}

test('draws the named part, codes included, once for each id', async () => {
  const card = h('div', { id: 'card', style: 'width: 200px; height: 100px; background: rgb(255, 0, 0)' }, [
    h(Qrcode, { text: 'https://pay.example/1', size: 100 }),
  ])
  const canvas = mount(HtmlCanvas, { slots: { default: () => card }, attachTo: document.body })
  await canvas.vm.setDomId('card')
  // The same id again must not give a second picture.
  await canvas.vm.setDomId('card')
  const results = canvas.emitted<[{ base64: string }]>('on-image-create')!
  expect(results).toHaveLength(1)
  const { base64 } = results[0]![0]
  expect(await pixel(base64, 0.9, 0.5)).toEqual([255, 0, 0, 255])
  expect(await pixel(base64, 0.001, 0.001)).toEqual([0, 0, 0, 255]) // the corner of the code
  // An unknown id is answered with an event as well. It appears in the list fetched earlier, which
  // keeps growing.
  await canvas.vm.setDomId('missing')
  expect(results[1]![0]).toEqual({ error: expect.stringContaining('失败') })
})

test('a text that is cut after two lines ends in "…"', async () => {
  const style = 'width: 200px; font: 40px/50px monospace; color: rgb(0, 0, 0); background: rgb(255, 255, 255)'
  const text = h('div', { id: 'text', style }, h('p', { class: 'two-lines' }, 'M'.repeat(99)))
  const canvas = mount(HtmlCanvas, { slots: { default: () => text }, attachTo: document.body })
  await canvas.vm.setDomId('text')
  const { base64 } = canvas.emitted<[{ base64: string }]>('on-image-create')![0]![0]
  /** The darkest pixel where the last letter of a line would stand, above its dots. */
  const darkest = async (y: number) =>
    Math.min(...(await Promise.all([0.86, 0.88, 0.9, 0.92, 0.94].map((x) => pixel(base64, x, y)))).map(([red]) => red!))
  // Two lines of 50px make 100px, so 0.17 and 0.67 are both 17px below the top of their line. The
  // first line has a letter there; in the second the dots stand lower, and the spot stays white.
  expect(await darkest(0.17)).toBeLessThan(100)
  expect(await darkest(0.67)).toBe(255)
})

test('a code that cannot be drawn says so and is never complete', async () => {
  // A QR code holds at most 2953 bytes, so 5000 letters can't be drawn.
  const code = mount(Qrcode, { props: { text: 'x'.repeat(5000) }, attachTo: document.body })
  await flushPromises()
  expect(code.emitted('complete')).toBeUndefined()
  expect(code.emitted('error')).toHaveLength(1)
  await code.setProps({ text: 'short' })
  expect(code.emitted('complete')).toBeUndefined()
})
