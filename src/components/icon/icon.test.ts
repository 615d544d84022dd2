/*
 * Checks how icons are drawn, in a real page so that computed colours and sizes count. A plain SVG
 * becomes part of the document and takes the colour there, while any other one is shown by an img
 * with the colour written into its address. The remaining tests cover unknown names, taps and
 * turning.
 */
import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import { mountInPage } from '../testing'
import BaseIcon from './base-icon.vue'
import VnxIcon from './vnx-icon.vue'

/**
 * encodeURIComponent also encodes "=" and blanks. They are turned back because drawIcon looks for
 * fill='%23000' literally; with %3D in it no black part would be found.
 */
const picture = (content: string) =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 24 24'>${content}</svg>`).replaceAll('%3D', '=').replaceAll('%20', ' ')}`
const BLACK = "<path fill='#000' d='M0 0h24v24H0z'/>"

test('black parts take the colour, others keep theirs', () => {
  const icon = mountInPage(BaseIcon, {
    props: { src: picture(`${BLACK}<path fill='#ff0000' d='M0 0h9v9z'/>`), color: '#37c2bb', size: 60 },
  })
  // #37c2bb is 55, 194, 187 in decimal. The red part keeps its own fill, as only #000 is replaced.
  const fills = icon.findAll('path').map(({ element }) => getComputedStyle(element).fill)
  expect(fills).toEqual(['rgb(55, 194, 187)', 'rgb(255, 0, 0)'])
  // 60 rpx are 30px at the width of this page.
  expect(icon.element.getBoundingClientRect().width).toBe(30)
})

// Each content has something that notPlain matches: a tag outside the list of shapes, or an
// attribute such as href, id or onerror.
test.each([
  `${BLACK}<image href='x' onerror='window.hacked = 1'/>`,
  `${BLACK}<script>window.hacked = 1</script>`,
  `<defs><linearGradient id='a'/></defs>${BLACK}`,
])('a picture that is more than shapes stays outside the document: %s', (content) => {
  const icon = mountInPage(BaseIcon, { props: { src: picture(content), color: '#fff' } })
  expect(icon.find('svg').exists()).toBe(false)
  expect(icon.find('img').element.src).toContain("fill='%23fff'")
})

test('an unknown name leaves an empty place', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const icon = mountInPage(VnxIcon, { props: { iconName: 'no-such' } })
  // Without a size the icon gets 40 rpx, here 20px, so the layout around it doesn't shift.
  expect(icon.element.getBoundingClientRect().width).toBe(20)
  expect(icon.element.childElementCount).toBe(0)
  expect(warn).toHaveBeenCalledOnce()
  warn.mockRestore()
})

test('a tap on an icon is no tap on its row', () => {
  const onTap = vi.fn()
  const onRow = vi.fn()
  const row = mountInPage(() =>
    h('div', { onClick: onRow }, [
      h(VnxIcon, { iconName: 'chevron-left', onTap }),
      h(VnxIcon, { iconName: 'chevron-left' }),
    ]),
  )
  // The event has to bubble, or the row would hear nothing in either case and the 0 would prove
  // nothing.
  row.find('button[aria-label=返回]').element.dispatchEvent(new MouseEvent('click', { bubbles: true }))
  expect([onTap.mock.calls.length, onRow.mock.calls.length]).toEqual([1, 0])
  row.find('span.base-icon').element.dispatchEvent(new MouseEvent('click', { bubbles: true }))
  expect(onRow).toHaveBeenCalledOnce()
})

test('a turned icon turns back', async () => {
  const icon = mountInPage(VnxIcon, { props: { iconName: 'caret-down', rotate: 180 } })
  expect(icon.element.style.transform).toBe('rotate(180deg)')
  // For 0 the transform is left out of the style altogether, so nothing of the old turn may
  // remain.
  await icon.setProps({ rotate: 0 })
  expect(icon.element.style.transform).toBe('')
})
