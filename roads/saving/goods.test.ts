import { World } from '../../sandbox/store/world'
import { agree, enterArrival } from '../hands'
import { keepsBoth, makesOnce } from './saving'

const merchant = new World().merchants[0]!
const good = merchant.goods.find(({ status, deleteTime }) => status === 3 && !deleteTime)!

keepsBoth([
  {
    operation: 'SaveProductInfo',
    page: 'good/edit/edit',
    query: { id: good.id },
    one: ['备注', '五金有划痕'],
    other: ['商品颜色', '奶油白'],
  },
])

const bag = {
  name: 'Chanel 方胖子 手提包',
  source: '客户回收',
  provider: '张婉',
  warehouse: '静安旗舰店仓',
  cost: 9000,
  price: 12000,
}
makesOnce([
  {
    operation: 'AddProductInfo',
    page: 'good/edit/edit',
    button: '立即上架',
    same: '是同一件',
    fill: (phone) => enterArrival(phone, bag),
    again: (phone) => agree(phone), // the app offers the draft
  },
])
