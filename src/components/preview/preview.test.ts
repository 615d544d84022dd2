/*
 * Checks that a preview can get more pictures at both ends while one of them is on show. The test
 * plays the parent and writes each new index back into the props. Pictures are told apart by the
 * letter in their id.
 */
import { expect, test } from 'vitest'
import { mountInPage, swipe } from '@/components/testing'
import VnxPreview from './vnx-preview.vue'

const picture = (name: string) =>
  `data:image/svg+xml,<svg xmlns='http://www.w3.org/2000/svg' width='90' height='90' id='${name}'/>`
const names = (text: string) => [...text].map(picture)

test('pictures that join at both ends leave the one on show as it is, and come when the user swipes', async () => {
  const view = mountInPage(VnxPreview, {
    props: {
      value: { urls: names('cd'), current: 0 },
      onChange: (current: number) => view.setProps({ value: { ...view.props('value'), current } }),
    },
    attrs: { style: 'height: 600px' },
  })
  const shown = () =>
    [...(view.element as HTMLElement).querySelectorAll<HTMLImageElement>('.pswp__item[aria-hidden=false] img')].find(
      ({ src }) => src.startsWith('data:'),
    )
  const name = () => /id='(.)'/.exec(decodeURIComponent(shown()?.src ?? ''))?.[1]
  await expect.poll(name).toBe('c')
  const first = shown()

  await view.setProps({ value: { urls: names('abcdef'), current: 2 } })
  // The picture moves from index 0 to 2, but must remain the same element.
  expect(shown()).toBe(first)
  for (const next of 'babcdef') {
    // An earlier letter needs a swipe to the right, a later one to the left.
    const [from, to] = next < name()! ? [20, 340] : [340, 20]
    await swipe([from, 300], [to, 300])
    await expect.poll(name).toBe(next)
    await expect.poll(() => view.props('value')!.current).toBe('abcdef'.indexOf(next))
  }

  await view.setProps({ value: { urls: names('xyz'), current: 1 } })
  await expect.poll(name).toBe('y')
})
