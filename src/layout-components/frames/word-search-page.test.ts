/*
 * Deletes a remembered search word against two backends, the common service and a `history` object
 * passed as a prop, and checks what the page shows before and after the answer. Each round holds
 * the deletion open until `tell` is called, so that the moment between the tap and the answer can
 * be looked at.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { mountInPage } from '@/components/testing'
import { commonService } from '@/services/common'
import WordSearchPage from './word-search-page.vue'

vi.mock('@/utils/dialogs', () => ({ confirm: async () => 'confirm' }))

const answer = <T>(code: number, data: T) => ({ code, msg: '', data })
const other = { read: async () => answer(200, ['Kelly']), remove: vi.fn() }
vi.spyOn(commonService, 'getSearchLogs').mockResolvedValue(answer(200, [{ keyWord: 'Kelly' }]))

test.each([
  ['our own server', { kinds: [{ id: 8, name: '全部' }] }, vi.spyOn(commonService, 'removeSearchLogs')],
  ['another server', { kinds: [], history: other }, other.remove],
])(
  'words that %s remembers go at once when they are deleted, and come back when they were not',
  async (_, props, remove) => {
    vi.spyOn(console, 'error').mockReturnValue()
    const search = mountInPage(WordSearchPage, { props })
    const words = () => search.findAll('.words').map((word) => word.text())
    await flushPromises()
    // Code 0 makes the promise reject, 500 is an answer that reports a failure; both bring the
    // word back. The success comes last, because it leaves no word for another round to delete.
    for (const [code, left] of [
      [0, ['Kelly']],
      [500, ['Kelly']],
      [200, []],
    ] as const) {
      let tell = () => {}
      remove.mockReturnValueOnce(
        new Promise(
          (resolve, reject) => (tell = () => (code ? resolve(answer(code, null)) : reject(new Error('no reception')))),
        ),
      )
      await search.get('[aria-label=删除]').trigger('click')
      await flushPromises()
      expect(words()).toEqual([])
      tell()
      await flushPromises()
      expect(words()).toEqual(left)
    }
  },
)
