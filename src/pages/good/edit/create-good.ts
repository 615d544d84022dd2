import type { GoodListItem, GoodListQuery } from '@/models/good/list'
import { type GoodRecord, fileNameOf, picturesOf } from '@/models/good/record'
import { LogType } from '@/models/search'
import { type Ask, createOnce } from '@/saving/create-once'
import { keepMade, learnRecords } from '@/saving/known-records'
import { fromBeginning } from '@/saving/origin'
import { toldDocument } from '@/saving/told-records'
import { type NewGood, goodService } from '@/services/good'
import { useUserStore } from '@/store/user'
import { quietly } from '@/utils/request/request'

/** Without this right the server refuses the list of goods. */
const mayList = () => useUserStore().hasPermission('products_manage')
const latest = (query: GoodListQuery) =>
  goodService.getGoodListNew({ pageIndex: 1, pageSize: 24, shortcut: { timeSort: 1 }, select: {}, ...query })
/** The latest goods of the same buyer and day. */
const latestLike = ({ buyerId, stockInDate }: GoodRecord) =>
  latest({ select: { buyer: [buyerId], stockInStartDate: stockInDate, stockInEndDate: stockInDate } })

/** Each photo has a name of its own. Only copies of an item share one. */
const hasPhotoOf = ({ imgUrl }: GoodListItem, { imgUrlList }: Partial<Pick<GoodRecord, 'imgUrlList'>>) => {
  const [photo] = picturesOf(imgUrlList)
  return !!photo && !!imgUrl && fileNameOf(imgUrl) === fileNameOf(photo)
}

/** The item that a draft has become, known by its photo: the answer to its stock-in may have got lost. */
export async function stockedFrom({ name, imgUrlList }: Partial<Pick<GoodRecord, 'name' | 'imgUrlList'>>) {
  if (!name || !picturesOf(imgUrlList).length || !mayList()) return
  const answer = await quietly(() => latest({ keyWords: name, type: LogType.goodName })).catch(console.error)
  return answer?.data?.list.find((good) => hasPhotoOf(good, { imgUrlList }))
}

/** Who has taken in an item, and when, as far as this user may know. */
async function stockInOf({ id }: GoodListItem, ask: Ask) {
  if (!useUserStore().hasPermission('products_manage_operating_record')) return
  const changes = await ask(() => goodService.getGoodOperateRecord({ id }))
  return fromBeginning(changes, ({ operateTime }) => operateTime)[0]
}

const create = createOnce<GoodRecord, NewGood>({
  kind: 'good',
  tell: (sent, found) =>
    toldDocument('商品', { showCode: found?.showCode, products: [sent], price: sent.sellPrice || undefined }),
  send: (good) => goodService.addGood(good),
  idOf: ({ id }) => id,
  async *find(sent, ask, _, isNew) {
    if (!mayList()) return yield null
    const { list } = await ask(() => latestLike(sent))
    learnRecords('good', list) // none of them is taken for what is sent later, such as a copy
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

/** New goods come in several pieces, of which the answer names only one: a copy isn't taken for another. */
async function keepOtherPieces(good: GoodRecord) {
  const { data } = await quietly(() => latestLike(good))
  for (const piece of data?.list ?? []) keepMade('good', piece)
}

/** Adds a new item to the stock, once: a lost one is known by its photo. */
export async function createGood(good: GoodRecord) {
  const added = await create(good)
  if (added.code === 200 && Number(good.productCount) > 1 && mayList()) keepOtherPieces(good).catch(console.error)
  return added
}
