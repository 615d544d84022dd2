import type { GoodListItem } from '@/models/good/list'
import { type GoodRecord, fileNameOf, picturesOf } from '@/models/good/record'
import { createOnce } from '@/saving/create-once'
import type { Ask } from '@/saving/fate'
import { fromBeginning } from '@/saving/origin'
import { toldDocument } from '@/saving/told-records'
import { type NewGood, goodService } from '@/services/good'
import { useUserStore } from '@/store/user'

/** Without this right the server refuses the list of goods. */
const mayList = () => useUserStore().hasPermission('products_manage')

/** Each photo has a name of its own. Only copies of an item share one. */
const hasPhotoOf = ({ imgUrl }: Pick<NewGood, 'imgUrl'>, { imgUrlList }: Partial<Pick<GoodRecord, 'imgUrlList'>>) => {
  const [photo] = picturesOf(imgUrlList)
  return !!photo && !!imgUrl && fileNameOf(imgUrl) === fileNameOf(photo)
}

/** Who has taken in an item, and when, as far as this user may know. */
async function stockInOf({ id }: GoodListItem, ask: Ask) {
  if (!useUserStore().hasPermission('products_manage_operating_record')) return
  const changes = await ask(() => goodService.getGoodOperateRecord({ id }))
  return fromBeginning(changes, ({ operateTime }) => operateTime)[0]
}

/** Adds a new item to the stock, once: a lost one is known by its photo. */
export const createGood = createOnce<GoodRecord, NewGood>({
  kind: 'good',
  tell: (sent, found) =>
    toldDocument('商品', { showCode: found?.showCode, products: [sent], price: sent.sellPrice || undefined }),
  send: (good) => goodService.addGood(good),
  idOf: ({ id }) => id,
  async *find(sent, ask, _, isNew) {
    if (!mayList()) return yield null
    const { buyerId, stockInDate } = sent
    const select = { buyer: [buyerId], stockInStartDate: stockInDate, stockInEndDate: stockInDate }
    const { list } = await ask(() =>
      goodService.getGoodListNew({ pageIndex: 1, pageSize: 24, shortcut: { timeSort: 1 }, select }),
    )
    for (const good of list.filter(isNew)) {
      const isLike = hasPhotoOf(good, sent)
      const stockIn = isLike || good.name === sent.name ? await stockInOf(good, ask) : undefined
      if (!isLike && !stockIn) continue // another one of its name may be anybody's, and older
      const news = isLike ? undefined : '图片不同'
      yield { found: good, id: good.id, maker: stockIn?.operator, time: stockIn?.operateTime, news }
    }
    // Who sees only some warehouses doesn't find what has gone into another one.
    const { hasPermission } = useUserStore()
    const seesAll = hasPermission('products_manage_select_all_warehouse') // owners have the narrower right, too
    if (!seesAll && hasPermission('products_manage_select_specify_warehouse')) yield null
  },
})

/** The item that a draft has become: the answer to its stock-in may have got lost. */
export async function stockedFrom(draft: Partial<Pick<GoodRecord, 'imgUrlList'>>) {
  const found = await createGood.found().catch(console.error)
  return found?.find((good) => hasPhotoOf(good, draft))
}
