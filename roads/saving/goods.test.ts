import { enterArrival } from '../hands'
import { makesOnce } from './saving'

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
  },
])
