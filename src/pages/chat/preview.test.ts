/*
 * Opens the viewer on one picture out of a faked hourly history and checks which further pictures
 * it asks for. The spies are set once for the whole file, so each test clears the recorded calls
 * before it counts them.
 */
import { expect, test, vi } from 'vitest'
import { startPages, swipe } from '@/components/testing'
import { type ChatImageQuery, type ChatImageRecord, SuperTargetId } from '@/models/chat'
import { imService } from '@/services/im'
import { toUrl } from '@/shell/address'
import Preview from './preview.vue'

const HOUR = 3_600_000
/** A picture was sent each hour; the viewer begins with the thirtieth. */
const all = Array.from({ length: 60 }, (_, hour): ChatImageRecord => ({
  id: `m${hour}`,
  imageUri: `data:,${hour}`,
  content: `第${hour}张`,
  messageTime: (hour + 1) * HOUR,
  userId: '9',
}))
const asked = vi
  .spyOn(imService, 'getImageHistory')
  .mockImplementation(async ({ pageIndex: time, pageSize, orderbyAscending }: ChatImageQuery) => {
    // Mirrors the order the callers rely on: ascending gives older pictures with the latest first,
    // otherwise newer ones come with the earliest first. Neither includes the given time itself.
    const list = orderbyAscending
      ? all.filter(({ messageTime }) => messageTime < time).reverse()
      : all.filter(({ messageTime }) => messageTime > time)
    return { code: 200, msg: '', data: { list: list.slice(0, pageSize) } }
  })
vi.spyOn(imService, 'getImageViewCount').mockResolvedValue({ code: 200, msg: '', data: { viewCount: 3 } })
vi.spyOn(imService, 'uploadOptLog').mockResolvedValue({ code: 200, msg: '', data: undefined })

// The picture at index 29 was sent at 30 * HOUR. A chat asks on both sides of that time, older
// first; with a source given, nothing is asked at the start.
test.each([
  [
    'a chat',
    {},
    [
      ['', 30 * HOUR, true],
      ['', 30 * HOUR, false],
    ],
  ],
  ['the gallery', { from: 'gallery', keyWords: '老花' }, []],
  ['the messages around one', { from: 'context' }, []],
])(
  'out of %s the viewer shows the picture that was tapped, and looks for others where there are some',
  async (_, query, questions) => {
    asked.mockClear()
    const { id, imageUri: url, content: text, messageTime: sentTime } = all[29]!
    const shell = await startPages({ home: { render: () => null }, preview: Preview })
    await shell.open(
      toUrl('preview', { urls: [{ url, text, sentTime, messageId: id }], targetId: SuperTargetId, ...query }),
    )
    const page = document.querySelector<HTMLElement>('[data-path=preview]')!
    await expect.poll(() => page.innerText).toContain('查看:3')
    // Longer than the 500 ms the viewer waits before it first looks for more, so an empty list of
    // calls really means that none was made.
    await new Promise((done) => setTimeout(done, 700))
    expect(
      asked.mock.calls.map(([{ keyWords, pageIndex, orderbyAscending }]) => [keyWords, pageIndex, orderbyAscending]),
    ).toEqual(questions)
    expect(page.innerText).toContain('第29张')
  },
)

test('what failed at the start comes with the next touch, though there is nothing to swipe to yet', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  asked.mockClear()
  // One rejection for each end: with a single picture loaded, index 0 is near both the start and
  // the end, so both are asked at once.
  asked.mockRejectedValueOnce(new Error('offline')).mockRejectedValueOnce(new Error('offline'))
  const { id, imageUri: url, messageTime: sentTime } = all[29]!
  const shell = await startPages({ home: { render: () => null }, preview: Preview })
  await shell.open(toUrl('preview', { urls: [{ url, sentTime, messageId: id }], targetId: SuperTargetId }))
  await expect.poll(() => asked.mock.calls.length).toBe(2)
  await swipe([40, 300], [340, 300])
  // Two failed calls plus one new try at each end. A failure leaves an end neither complete nor
  // loading, which is what lets the swipe ask again.
  await expect.poll(() => asked.mock.calls.length).toBe(4)
})
