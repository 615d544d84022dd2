/*
 * Looks at the image list from outside: where its tiles stand, how its full-screen viewer opens
 * and gives way to the back key, and what it emits when previewing is left to the parent. The
 * first and last tests mount the component alone, but the middle one needs a shell with pages,
 * because the back key has to pass through that. Positions and sizes are measured, so the tests
 * need a browser with real layout.
 */
import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import { mountInPage, startPages, tap } from '../testing'
import VnxDetailImageList from './vnx-detail-image-list.vue'

const picture = (width: number, height: number) =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><path fill="red" d="M0 0h${width}v${height}z"/></svg>`)}`
const urls = [picture(100, 100), picture(400, 200)]
/** A video that never arrives. */
const video = URL.createObjectURL(new MediaSource())

test('pictures and video stand four to a row', () => {
  const list = mountInPage(VnxDetailImageList, { props: { urls: Array(5).fill(urls[0]), video: 'http://store/film' } })
  const rows = list.findAll('.media-tile').map(({ element }) => Math.round(element.getBoundingClientRect().top))
  // Five pictures and the video make six tiles, so the second row holds the fifth picture and the
  // video.
  expect(rows).toHaveLength(6)
  expect(new Set(rows.slice(0, 4)).size).toBe(1)
  expect(rows[5]).toBe(rows[4])
  expect(rows[4]).toBeGreaterThan(rows[0]!)
})

test('a tap shows the picture full screen, without empty ones, in its own proportions; the back key closes it and not the page', async () => {
  const shell = await startPages({
    list: { render: () => 'list' },
    detail: { render: () => h(VnxDetailImageList, { urls: ['', ...urls], video }) },
  })
  await shell.open('detail')
  await tap('图片2', '图片2') // once more, because the viewer takes a while
  await vi.waitFor(() => {
    const { width, height } = document.querySelector('.pswp__item[aria-hidden=false] img')!.getBoundingClientRect()
    expect([width, Math.round(width / height)]).toEqual([innerWidth, 2])
  }, 5000)
  // The empty address is dropped before counting, so the 400 by 200 picture is the second of two,
  // not the third of three.
  expect(document.querySelector('.pswp__counter')!.textContent).toBe('2/2')
  expect(shell.pressBack()).toBe(true)
  await vi.waitFor(() => expect(document.querySelector('.pswp')).toBeNull())
  expect(shell.top()!.route.path).toBe('detail')

  await tap('视频')
  await vi.waitFor(() => expect(document.querySelector('.video-player')).toBeTruthy())
  shell.pressBack()
  await vi.waitFor(() => expect(document.querySelector('.video-player')).toBeNull())
  expect(shell.top()!.route.path).toBe('detail')
})

test('without the preview of its own it tells which picture was tapped', async () => {
  const list = mountInPage(VnxDetailImageList, { props: { urls, autoPreview: false } })
  await list.get('[aria-label=图片2]').trigger('click')
  // The labels count from one and the event from zero.
  expect(list.emitted('preview')).toEqual([[{ current: 1, urls }]])
})
