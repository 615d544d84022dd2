/*
 * Checks that saving goes on after a failed file, what the closing message says, and how download
 * names are added to addresses. The album is mocked, and messages are collected from the event
 * bus.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { GlobalEvents } from '@/configs/events'
import { saveToAlbum } from '@/device/album'
import { bus } from '@/shell'
import { bindImageSuffix, saveImages, savePhotosAndVideos } from './save-media'

vi.mock('@/device/album', () => ({ saveToAlbum: vi.fn() }))
const messages: string[] = []
bus.on(GlobalEvents.SHOW_TOAST, ({ message }) => messages.push(message))

beforeEach(() => {
  vi.clearAllMocks()
  // Emptied rather than replaced, because the listener above is registered once and keeps adding
  // to this array.
  messages.length = 0
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.mocked(saveToAlbum).mockImplementation(async (address) => {
    if (address.includes('broken')) throw new Error('404')
    // `pathname` begins with a slash, hence the two in the expected places.
    return `album/${new URL(address).pathname}`
  })
})

test('what fails is passed over and counted', async () => {
  expect(await saveImages(['https://a.example/1', 'https://a.example/broken', 'https://a.example/3'])).toEqual([
    'album//1',
    'album//3',
  ])
  expect(messages).toEqual(['保存中', '1个文件保存失败'])
})

test('success is told when everything was saved', async () => {
  await savePhotosAndVideos(['https://a.example/1'], ['https://a.example/2'])
  // Only the ending is compared, since the name before it is the current time.
  expect(vi.mocked(saveToAlbum).mock.calls.map(([address, kind]) => [/\w+$/.exec(address)![0], kind])).toEqual([
    ['png', 'image'],
    ['mp4', 'video'],
  ])
  expect(messages).toEqual(['保存中', '保存成功'])
})

test('the download name joins an address with and without a query', () => {
  expect(bindImageSuffix('https://a.example/1')).toMatch(/1\?attname=\d+\.png$/)
  expect(bindImageSuffix('https://a.example/1?x=2')).toMatch(/2&attname=\d+\.png$/)
  // A local file has no server that could read the parameter.
  expect(bindImageSuffix('blob:http://a/1')).toBe('blob:http://a/1')
})
