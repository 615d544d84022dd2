import { picturesOf } from '@/models/good/record'
import type { WholeGood } from '@/models/good/product-param'
import { isInTransit } from '@/models/good/states'
import { openPage } from '@/shell'
import { showToast } from '@/utils/toast'

/** The pages that show more of an item or change it. */
export const goodPages = {
  edit: ({ id }: WholeGood) => openPage('pages/good/edit/edit', { id }),
  copy: ({ id, details }: WholeGood) =>
    openPage('pages/good/edit/edit', { copyId: id, type: isInTransit(details) ? 2 : 1 }),
  logistics: ({ id, details: { logisticsId } }: WholeGood) =>
    logisticsId
      ? openPage('pages/logistics/detail/detail', { id: logisticsId })
      : openPage('pages/logistics/edit/goods-logistics', { goodId: id }),
  tags: ({ id, base }: WholeGood) => openPage('pages/good/detail/components/good-label', { id, value: base.tagList }),
  pictures({ base }: WholeGood) {
    const urls = picturesOf(base.imgUrlList)
    if (urls.length) void openPage('pages/image-preview-nv/index', { current: 0, urls })
  },
  /** Looks for goods that look like this one. */
  alike({ base }: WholeGood) {
    const [imageUrl] = picturesOf([...base.showimgUrlList, ...base.imgUrlList])
    if (imageUrl) void openPage('pages/good/list/list', { imageUrl })
    else showToast({ message: '请先上传商品图片' })
  },
}
