import type { ProductBase, ProductDetails } from '@/models/good/record'

/** An item on the shelf with which nothing is going on. */
export const details = (special: Partial<ProductDetails> = {}): ProductDetails => ({
  productId: '7', status: 3, name: 'Kelly 28', showCode: '60000007', whName: '总仓', shopName: '静安旗舰店', productCount: 1, imgUrlList: [],
  priceInfo: { costPrice: '80', sellPrice: '100', peerPrice: '90', livePrice: '95', shoppePrice: '150', dealPrice: 0, salePrice: 0 }, priceList: [],
  lockStatus: 2, checkStatus: 3, costPaymentStatus: 1, settlemenStauts: 2, identifyStatus: 5, identifyCount: 0, maintainStatus: 2,
  isBooked: 2, isMatched: 2, is_dd: 2, is_fen: 2, is_xy: 2, editStatus: true, ...special,
})

export const base = (special: Partial<ProductBase> = {}): ProductBase => ({
  showCode: '60000007', identifierList: [], maintainerList: [], material: [], choosable: [], clockList: [], annexTag: [], tagList: [],
  imgUrlList: [], showimgUrlList: [], isExternalShow: 2, ...special,
})
