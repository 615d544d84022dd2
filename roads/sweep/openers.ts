/** A page that opens a list with conditions, and what the user taps for that. */
export type Opener = [page: string, ...taps: string[]]
/** By the list that they open. */
export const openers: Record<string, Opener[]> = {
  'pages/good/list/list': [
    ['pages/warehouse/list/list', '.dated-card'],
    ['pages/tab-pages/home/index', '[aria-label="搜索商品"]', '.words'], // searched for in this list before
    ['pages/customer/detail/detail', ':text-is("业务记录")', ':text-is("回收/寄卖")', '.figure:has-text("回收")'],
    ['pages/good/detail/detail', 'button:has-text("查找同款")'],
  ],
  'pages/sell/list/list': [
    ['pages/customer/detail/detail', ':text-is("业务记录")', '.figure:has-text("订单")'],
    ['pages/tab-pages/statement/index', '[aria-label="直播明细"]'],
    ['pages/tab-pages/statement/index', '[aria-label="直客明细"]'],
  ],
  'pages/reserve/list': [['pages/customer/detail/detail', ':text-is("业务记录")', '.figure:has-text("预订")']],
  'pages/find-goods/list/list': [['pages/customer/detail/detail', ':text-is("业务记录")', '.figure:has-text("找货")']],
  'pages/customer/list/list': [['pages/setting/customer-operate/customer-level/list', '.figures button']],
  'pages/official-price/list/hot-list': [['pages/official-price/index/index', '.kind:has-text("钟表")']],
  'pages/picker-pages/good-batch-picker': [
    ['pages/find-goods/list/list', 'button:has-text("找到商品")', 'button:has-text("库存商品")'],
    ['pages/purchase-return/create', 'button:has-text("搜索")'],
  ],
  'pages/picker-pages/shifting-batch-picker': [
    ['pages/warehouse/list/list', ':text-is("调拨")', ':text-is("商品调拨入库")', 'button:has-text("搜索")'],
  ],
  'pages/picker-pages/good-all-picker': [['pages/curing/stock-add', 'button:has-text("搜索")']],
  'pages/picker-pages/consign-all-picker': [['pages/settle/add', 'button:has-text("批量添加")']],
  'pages/purchase-return/good-batch-picker': [['pages/purchase-return/customer', '.data-list .place button']],
}
