/*
 * Checks changes of status for many goods at once: a list is recorded under a resultId, and a
 * later save with selectAll applies to that record instead of to given ids. A good that was
 * deleted in between stops the whole save.
 */
import { expect, it } from 'vitest'
import type { GoodListItem } from '@/models/good/list'
import { openSandbox } from './testing'

const signedIn = (userName?: string) => openSandbox()(userName)
/**
 * Leaves out the goods that are held for somebody, which the first test finds still on the shelf
 * at its end.
 */
const onShelf = { select: { status: [3], isDeposit: 2, is_dd: 0 } }

it('changes all goods that a list has found, or none', async () => {
  const ask = await signedIn()
  const {
    data: { list, total },
  } = await ask('Product/GetProductDataListByBatch', onShelf)
  const { data: resultId } = await ask('Product/SelectAllRecord', onShelf)
  const gone: GoodListItem = list[3]
  await ask('Product/DeleteProductInfo', { id: gone.id })
  const refused = await ask('Product/SaveStatusInfo', { status: 1, ids: [], selectAll: 1, resultId })
  expect([refused.code, refused.msg]).toEqual([500, `${gone.showCode}「${gone.name}」已被删除`])
  // Just the deleted item is missing, so the refused save has changed no other.
  expect((await ask('Product/GetProductDataListByBatch', onShelf)).data.total).toBe(total - 1)

  const { data: second } = await ask('Product/SelectAllRecord', onShelf)
  expect((await ask('Product/SaveStatusInfo', { status: 1, ids: [], selectAll: 1, resultId: second })).code).toBe(200)
  const left: GoodListItem[] = (await ask('Product/GetProductDataListByBatch', { select: { status: [3] } })).data.list
  expect(left.length).toBeGreaterThan(3)
  // One of the three flags is enough to have kept a good out of the change above.
  for (const { isBooked, isMatched, is_dd } of left) expect([isBooked, isMatched, is_dd]).toContain(1)
  const { msg } = await ask('Product/SaveStatusInfo', { status: 1, ids: [left[0]!.id] })
  expect(msg).toMatch(`「${left[0]!.name}」已被`)
})

it('takes in a reserved item that comes from another shop, also if it is not put on the shelf yet', async () => {
  const ask = await signedIn()
  const [{ id }] = (await ask('Product/GetProductDataList', { select: { status: [3], businessType: [4] } })).data.list
  const { list: places } = (await ask('Warehouse/GetWarehouseSelectList')).data
  const warehouseId = places.find(({ name }: { name: string }) => name === '直播间仓').id
  const sent = { warehouseId, memo: '', products: [{ id, count: '1' }] }
  expect((await ask('StockTransfer/AddTransferInfo', sent)).msg).toBe('ok')
  // The transfer alone leaves the item still to be taken in; its reservation outlasts both steps,
  // as the next line shows.
  expect((await ask('Product/SaveStatusInfo', { status: 1, ids: [id] })).msg).toBe('ok')
  expect((await ask('Product/GetProductDetails', { id })).data).toMatchObject({ status: 1, isBooked: 1 })
})
