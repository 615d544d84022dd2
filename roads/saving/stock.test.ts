import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { isOpen } from '@/models/purchase-return'
import { seededWorld } from '../../sandbox/seed/world'
import { open, press, row, saved, tapAt } from '../hands'
import { askAs, openPhone, pageOnTop } from '../phone'
import { keepsBoth, makesOnce } from './saving'

const merchant = seededWorld().merchants[0]!
const parcel = merchant.parcels.find(({ side, shipment }) => side === 1 && shipment?.mode === 2)!
const transfer = merchant.transfers.find(({ shipment }) => shipment?.mode === 2)!
const bag = merchant.goods.find(
  ({ status, holds, deleteTime, productCount }) => status === 3 && !holds.size && !deleteTime && productCount === 1,
)!
const product = { id: bag.id, name: bag.name, showCode: bag.showCode, imgUrl: '', count: '1', costPrice: bag.costPrice }
const target = merchant.warehouses.find(({ warehouseId }) => warehouseId !== bag.wareHouseId)!

keepsBoth([
  {
    operation: 'SaveLogisticsinfo',
    page: 'logistics/edit/logistics',
    query: { id: parcel.id, shipmentId: parcel.shipment!.id, type: '销售发货' },
    one: ['手机尾号', '1234'],
    other: ['物流备注', '放前台'],
  },
  {
    operation: 'SaveLogisticsinfo',
    page: 'shifting-parking/logistics-detail/logistics',
    query: { id: transfer.id },
    one: ['手机尾号', '1234'],
    other: ['物流备注', '放前台'],
  },
])

makesOnce([
  {
    operation: 'AddPurchaseReturn',
    page: 'purchase-return/create',
    query: { customer: { id: bag.productProvider, name: '来源方' }, product },
    button: '确认退货',
    same: '是同一单',
    fill: (phone) => tapAt(phone, 'purchase-return/create', '请选择', '成色不符'),
  },
  {
    operation: 'AddTransferInfo',
    page: 'shifting-parking/edit/edit',
    query: { product, warehouseId: target.warehouseId, warehouseName: target.name },
    button: '确认移库',
    same: '是同一单',
    fill: (phone) => pageOnTop(phone, 'shifting-parking/edit/edit').getByText(bag.name).waitFor(),
  },
  {
    operation: 'AddAllocation',
    page: 'peer-allocation/send/select-good',
    query: { fields: { priceType: 2, imgType: 1, hasOldProductShowCode: 2, remark: '' } },
    button: '确认调拨',
    same: '是同一个',
    fill: (phone) =>
      pageOnTop(phone, 'peer-allocation/send/select-good').locator('.good-row').first().getByRole('checkbox').tap(),
  },
])

test('a return to a supplier keeps the reason that a colleague has corrected, and the remark', async () => {
  const phone = await openPhone('sandbox', { user: 'boss' })
  const colleague = await openPhone('sandbox', { user: 'boss', sharing: phone })
  const ask = await askAs(phone)
  const { list } = await ask('PurchaseReturn/GetPurchaseReturnList', { pageIndex: 1, pageSize: 20 })
  const { id } = list.find(isOpen)
  const load = () => ask('PurchaseReturn/GetPurchaseReturnDetails', { id })
  const [form, item] = ['purchase-return/edit', await load()]
  for (const each of [phone, colleague]) await open(each, form, { item })
  const save = (each: Page) => saved(each, 'SavePurchaseReturnInfo', () => press(each, '保存', form))

  await row(phone, '备注', form).getByRole('textbox').fill('连同表盒')
  await row(colleague, '退货原因', form).locator('.picker-layout').tap()
  await tapAt(colleague, form, '客户召回')
  await save(colleague)
  await save(phone)
  expect(await load()).toMatchObject({ reason: { name: '客户召回' }, memo: '连同表盒' })
})
