/*
 * Checks which types of files reach the browser's share sheet, and under which names.
 */
import { expect, test, vi } from 'vitest'
import { shareFiles } from './share'

test("a peer's picture that is a web page at the same time goes to no customer", async () => {
  const share = vi.fn(async () => {})
  vi.stubGlobal('navigator', { canShare: () => true, share })
  for (const type of ['text/html', 'image/svg+xml', 'application/vnd.android.package-archive'])
    await expect(shareFiles([`data:${type},1`])).rejects.toThrow('不是图片')
  expect(share).not.toHaveBeenCalled()
  // Names count from 1, and the ending `apk` gives way to `jpg`, so that no picture looks like an
  // app.
  await shareFiles(['data:image/jpeg,1', 'data:image/apk,1'])
  expect(share).toHaveBeenCalledWith({
    files: [/1\.jpeg$/, /2\.jpg$/].map((name) => expect.objectContaining({ name: expect.stringMatching(name) })),
  })
})
