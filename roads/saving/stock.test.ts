import { isFree } from '../../sandbox/store/goods'
import { seededWorld } from '../../sandbox/seed/world'
import { row, tapAt } from '../hands'
import { pageOnTop } from '../phone'
import { keepsBoth, makesOnce } from './saving'

const merchant = seededWorld().merchants[0]!
const parcel = merchant.parcels.find(({ side, shipment }) => side === 1 && shipment?.mode === 2)!
const transfer = merchant.transfers.find(({ shipment }) => shipment?.mode === 2)!
const bag = merchant.goods.find((good) => isFree(good) && good.productCount === 1)!
const product = { id: bag.id, name: bag.name, showCode: bag.showCode, imgUrl: '', count: '1', costPrice: bag.costPrice }
const target = merchant.warehouses.find(({ warehouseId }) => warehouseId !== bag.wareHouseId)!
const returnForm = 'purchase-return/edit'
const returned = merchant.purchaseReturns.find(({ parcel }) => !parcel.done)!

keepsBoth([
  {
    operation: 'SaveLogisticsinfo',
    page: 'logistics/edit/logistics',
    query: { id: parcel.id, shipmentId: parcel.shipment!.id, type: '销售发货' },
    one: ['手机尾号', '1234'],
    other: ['物流备注', '周六来取'],
  },
  {
    operation: 'SaveLogisticsinfo',
    page: 'shifting-parking/logistics-detail/logistics',
    query: { id: transfer.id },
    one: ['手机尾号', '1234'],
    other: ['物流备注', '周六来取'],
  },
  {
    operation: 'SavePurchaseReturnInfo',
    page: returnForm,
    query: { item: { id: returned.id, customer: { id: returned.customerId, name: '来源方' } } },
    one: ['备注', '连同表盒'],
    other: {
      async make(phone) {
        await row(phone, '退货原因', returnForm).locator('.picker-layout').tap()
        await tapAt(phone, returnForm, '客户召回')
      },
      shown: (phone) => row(phone, '退货原因', returnForm).getByText('客户召回'),
    },
    changes: ['reason: 4'],
  },
])

makesOnce([
  {
    operation: 'AddPurchaseReturn',
    page: 'purchase-return/create',
    query: { customer: { id: bag.productProvider, name: '来源方' }, product },
    button: '确认退货',
    fill: (phone) => tapAt(phone, 'purchase-return/create', '请选择', '成色不符'),
    found: bag.name,
  },
  {
    operation: 'AddAllocation',
    page: 'peer-allocation/send/select-good',
    query: { fields: { priceType: 1, imgType: 1, hasOldProductShowCode: 2, remark: '月底结款' } },
    button: '确认调拨',
    fill: (phone) => pageOnTop(phone).locator('.good-row').first().getByRole('checkbox').tap(),
    found: '月底结款',
  },
  {
    operation: 'AddCheckPlanInfo',
    page: 'stock-counting/add',
    button: '确认新增',
    fill: (phone) => pageOnTop(phone).getByRole('button', { name: target.name }).tap(),
    found: target.name,
  },
  {
    operation: 'AddTransferInfo',
    page: 'shifting-parking/edit/edit',
    query: { product, warehouseId: target.warehouseId, warehouseName: target.name },
    button: '确认移库',
    fill: (phone) => pageOnTop(phone, 'shifting-parking/edit/edit').getByText(bag.name, { exact: true }).waitFor(),
    found: target.name,
  },
])
