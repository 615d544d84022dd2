/*
 * Checks the owner's offers; the listed actions are expected to stay missing.
 */
import { offersTo } from './offers'

offersTo('boss', [
  'pages/logistics/detail/detail 完善物流信息',
  'pages/good/detail/detail 分享给客户确认价格',
  'pages/good/detail/detail 查看物流',
  'pages/good/detail/detail 信息解锁',
  'pages/customer/detail/detail 解冻',
])
