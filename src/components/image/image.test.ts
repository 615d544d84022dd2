/*
 * Follows a picture through its fallbacks: first the thumbnail, then the picture itself, then the
 * error image. The mocked address function decides which step fails, and the tests wait until the
 * browser has really loaded the expected source.
 */
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import VnxImage from './vnx-image.vue'

const BROKEN = '/no-picture'
// vi.mock is moved above the imports, which works because BROKEN is read only when the function is
// called. A data address gets a thumbnail that doesn't exist.
vi.mock('@/utils/image-address', () => ({
  get7NiuThumbnail: (src: string) => (src.startsWith('data:') ? `${BROKEN}?small` : src),
}))

const dot = (colour: string) =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><path fill="${colour}" d="M0 0h9v9z"/></svg>`)}`
const errorImage = dot('grey')
const show = (props: object) => mount(VnxImage, { props: { errorImage, ...props }, attachTo: document.body })
const loaded = (image: ReturnType<typeof show>, src: string) =>
  vi.waitFor(() => {
    const el = image.element as HTMLImageElement
    expect(el.getAttribute('src')).toBe(src)
    // A broken picture is complete, too, but its width is 0; 9 is the width of a dot.
    expect(el.complete && el.naturalWidth).toBe(9)
  })

test('a missing thumbnail gives way to the picture itself, without an error', async () => {
  const image = show({ src: dot('red') })
  await loaded(image, dot('red'))
  expect(image.emitted('error')).toBeUndefined()
})

test.each([{ src: BROKEN }, { src: BROKEN, thumbnail: false }])(
  'when nothing comes it says so once, and the next picture is shown again: %o',
  async (props) => {
    const image = show(props)
    await loaded(image, errorImage)
    expect(image.emitted('error')).toHaveLength(1)
    await image.setProps({ src: dot('blue') })
    await loaded(image, dot('blue'))
  },
)
