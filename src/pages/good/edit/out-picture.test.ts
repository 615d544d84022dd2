import { afterEach, expect, test, vi } from 'vitest'
import { openPage, startPages, tap } from '@/components/testing'
import type { LoadedGood, Media } from '@/models/good/record'
import { goodService } from '@/services/good'
import { ok } from '@/services/testing'
import OutPicture from './out-picture.vue'

afterEach(() => void vi.restoreAllMocks())

const picture = (url: string): Media => ({ url, type: 1 })
const both = [picture('/front.jpg'), picture('/back.jpg')]

test.each([
  ["the shop's own, which lists show", 2, { imgUrl: '/back.jpg' }],
  ['for outsiders', 1, {}],
] as const)('another main picture of those %s', async (_, type, shown) => {
  const good = { imgUrlList: both, showimgUrlList: both } as LoadedGood
  vi.spyOn(goodService, 'getGoodEditDetail').mockResolvedValue(ok(good))
  const save = vi.spyOn(goodService, 'updateGoodOutPicture').mockResolvedValue(ok(null))
  await startPages({ home: { render: () => null }, 'pages/good/edit/out-picture': OutPicture })
  await openPage('pages/good/edit/out-picture', { id: '7', type })
  await tap('图片2', '保存')
  await vi.waitFor(() => expect(save).toHaveBeenCalledOnce())
  const [sent, row] = save.mock.calls[0]!
  expect(sent).toEqual({ id: '7', type, showimgUrlList: both.toReversed() })
  expect(row!(null)?.detail).toEqual({ id: '7', item: shown })
})
