/*
 * Plays a user who moves goods into or out of a tag, with the page and its confirmation mounted
 * and the services mocked. One test chooses everything the list finds, which moves by a `resultId`
 * that the server keeps; the other picks single goods, which move by their ids. Moves fail by
 * default, so the tests look at what was sent and what stays chosen.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { h } from 'vue'
import { openPage, startPages, tap, tapIn } from '@/components/testing'
import { type TagMoveType, TagMove } from '@/models/good/tag'
import ConfirmPage from '@/pages/modal/confirm.vue'
import { goodService } from '@/services/good'
import { wareHouseService } from '@/services/warehouse'
import MoveGoods from './move-goods.vue'

const answer = (data: unknown, code = 200) => ({ code, msg: '', data }) as never
/**
 * Needed only for their types, which the mocks below take over.
 */
const {
  getTagMoveProductList: found,
  getTagMoveResultId: kept,
  setGoodShiftIn: moveIn,
  setGoodShiftOut: moveOut,
} = goodService
const server = {
  found: vi.fn<typeof found>(),
  kept: vi.fn<typeof kept>(),
  in: vi.fn<typeof moveIn>(),
  out: vi.fn<typeof moveOut>(),
}
beforeEach(() => {
  Object.assign(goodService, {
    getTagMoveProductList: server.found,
    getTagMoveResultId: server.kept,
    setGoodShiftIn: server.in,
    setGoodShiftOut: server.out,
  })
  vi.spyOn(wareHouseService, 'getTagMoveWarehouseList').mockResolvedValue(answer({ list: [] }))
  // The list brings two goods but a total of 57, so choosing all covers more than the page has
  // loaded.
  server.found
    .mockReset()
    .mockResolvedValue(answer({ list: ['1', '2'].map((id) => ({ id, name: `包${id}` })), total: 57, resultId: 'page' }))
  server.kept.mockReset().mockResolvedValue(answer('all'))
  for (const way of ['in', 'out'] as const) server[way].mockReset().mockResolvedValue(answer(null, 500))
})

const see = (text: string) => vi.waitFor(() => expect(document.body.textContent).toContain(text))
async function open(direction: TagMoveType) {
  await startPages({
    list: () => '',
    move: () => h(MoveGoods, { id: 't', name: '橱窗', direction }),
    'pages/modal/confirm': ConfirmPage,
  })
  await openPage('move')
  await see('57 件')
}

test('all that the list finds moves as it was asked about; unless the server has kept it, nothing does', async () => {
  await open(TagMove.in)
  const all = async () => (await tap('全选'), await tapIn('button', '所有商品全选'))
  // Without an id from the server nothing may be moved, so the user has to choose all again.
  server.kept.mockResolvedValueOnce(answer(null))
  await all()
  await vi.waitFor(() =>
    expect(server.kept).toHaveBeenCalledWith({
      tagId: 't',
      moveType: 2,
      select: { status: [1, 2, 3], sortType: 1, isDesc: true },
    }),
  )
  // The message has to be gone before the next taps.
  await vi.waitFor(() => expect(document.querySelector('.toast-mask')).toBeNull())
  await all()
  await see('将57移入商品')
  // The list has grown since it was chosen. Confirming therefore shows the new number first, and
  // only a second tap moves the goods, with the new id 'more'.
  server.found.mockResolvedValue(answer({ list: [], total: 58 }))
  server.kept.mockResolvedValue(answer('more'))
  await tap('确认添加')
  await see('将58移入商品')
  expect(server.in).not.toHaveBeenCalled()
  await tap('确认添加')
  await vi.waitFor(() => expect(server.in).toHaveBeenCalledWith({ id: 't', productid: [], resultId: 'more' }))
})

test('goods that could not leave the tag stay chosen', async () => {
  await open(TagMove.out)
  for (const time of [1, 2]) {
    // Only the first round chooses goods. The second sends the same ids in the order they were
    // tapped, which shows that the failed move kept the choice.
    if (time === 1) await tap('包2', '包1')
    await tap('确认移出')
    await see('会将2件商品移出此标签')
    await tap('移出')
    await vi.waitFor(() =>
      expect(server.out.mock.calls).toEqual(Array(time).fill([{ id: 't', productid: ['2', '1'] }])),
    )
  }
})
