import type { GoodListItem, GoodListQuery } from '@/models/good/list'
import { type GoodRecord, fileNameOf, picturesOf } from '@/models/good/record'
import { HIDDEN } from '@/models/hidden'
import { LogType } from '@/models/search'
import { type Ask, createOnce, hasAmount } from '@/saving/old-create-once'
import { learnRecords } from '@/saving/known-records'
import { fromBeginning, isMadeSince } from '@/saving/origin'
import { type NewGood, goodService } from '@/services/good'
import { useUserStore } from '@/store/user'
import { dayIn } from '@/utils/day'
import { quietly } from '@/utils/request/request'

/** Without this right the server refuses the list of goods. */
const mayList = () => useUserStore().hasPermission('products_manage')
const latest = (query: GoodListQuery) =>
  goodService.getGoodListNew({ pageIndex: 1, pageSize: 24, shortcut: { timeSort: 1 }, select: {}, ...query })
const latestNamed = (name: string) => latest({ keyWords: name, type: LogType.goodName })
/**
 * Whether an item may be the one that was sent. Its photo tells: a colleague's bag of the same style has the same name, and
 * somebody may have corrected the name since.
 */
function mayBe({ name, imgUrl }: GoodListItem, sent: GoodRecord) {
  const [photo] = picturesOf(sent.imgUrlList)
  return photo && imgUrl ? fileNameOf(imgUrl) === fileNameOf(photo) : name === sent.name
}

const mayReadChanges = () => useUserStore().hasPermission('products_manage_operating_record')
async function changesOf({ id }: GoodListItem, ask: Ask) {
  const changes = await ask(goodService.getGoodOperateRecord({ id }))
  return fromBeginning(changes, ({ operateTime }) => operateTime)
}

/**
 * Goods that the user has taken in on the same day, and whose photo is another one: somebody may have replaced it since, or
 * completed a makeshift name, too, while the cost stays. Or the user has entered the item once more, with a new photo.
 */
async function findRephotographed(found: GoodListItem[], sent: GoodRecord, ask: Ask, since: number) {
  if (!mayReadChanges()) return []
  const alike = found.filter(
    ({ name, costPrice = HIDDEN, stockInDate }) =>
      dayIn(stockInDate) === sent.stockInDate && (name === sent.name || hasAmount(costPrice, sent.costPrice ?? 0)),
  )
  const changes = await Promise.all(alike.map((good) => changesOf(good, ask)))
  return alike.filter(({ name, costPrice = HIDDEN }, at) => {
    const [stockIn, ...later] = changes[at]!
    const isSame = name === sent.name && hasAmount(costPrice, sent.costPrice ?? 0)
    return (
      (later.length > 0 || isSame) &&
      stockIn!.operator === useUserStore().userInfo.userName &&
      isMadeSince(stockIn!.operateTime, since)
    )
  })
}

/** The item that a draft has become, known by its photo: the answer to its stock-in may have got lost. */
export async function stockedFrom({ name, imgUrlList }: Partial<Pick<GoodRecord, 'name' | 'imgUrlList'>>) {
  const [photo] = picturesOf(imgUrlList)
  if (!name || !photo || !mayList()) return
  const answer = await quietly(() => latestNamed(name)).catch(console.error)
  return answer?.data?.list.find(({ imgUrl }) => imgUrl && fileNameOf(imgUrl) === fileNameOf(photo))
}

const create = createOnce<GoodRecord, NewGood>({
  kind: 'good',
  subject: () => '',
  send: (good) => goodService.addGood(good),
  idOf: ({ id }) => id,
  async *find(sent, ask, since, isNew) {
    if (!mayList()) return yield null
    const { hasPermission } = useUserStore()
    // Its name may have changed since, and colleagues may have taken in a whole delivery.
    const searches = [latestNamed(sent.name), latest({ select: { buyer: [sent.buyerId] } }), latest({})]
    const lists = await Promise.all(searches.map(ask))
    // The item before it may look the same, if this one is a copy.
    const listed = new Map(lists.flatMap(({ list }) => list).map((good) => [good.id, good]))
    const found = [...listed.values()].filter(isNew)
    const same = found.filter((good) => mayBe(good, sent))
    const alike = same.length ? same : await findRephotographed(found, sent, ask, since)
    const seesEvents = hasPermission('products_manage_businessstatus')
    for (const good of alike) {
      if (!seesEvents && dayIn(good.stockInDate) !== sent.stockInDate) continue
      const events = seesEvents ? await ask(goodService.getGoodBusinessStatus({ id: good.id })) : []
      const time = fromBeginning(events, ({ operateTime }) => operateTime)[0]?.operateTime
      const [stockIn] = mayReadChanges() ? await changesOf(good, ask) : []
      yield { found: good, id: good.id, maker: stockIn?.operator, time }
    }
    // Who sees only some warehouses doesn't find what has gone into another one.
    const seesAll = hasPermission('products_manage_select_all_warehouse') // owners have the narrower right, too
    if (!seesAll && hasPermission('products_manage_select_specify_warehouse')) yield null
  },
  // Named, because the user may have gone on to the next item, which must not take the number of this one.
  question: ({ name, showCode }) => ({
    title: '商品可能已入库',
    message: `上次提交没有收到结果，但${name ? `「${name}」` : '商品'}已入库（编号 ${showCode}），是同一件吗？`,
    cancelText: '不是，继续入库',
    confirmText: '是同一件',
  }),
})

/** New goods come in several pieces, of which the answer names only one. */
async function learnOtherPieces({ name }: GoodRecord) {
  const { data } = await quietly(() => latestNamed(name))
  learnRecords('good', data?.list ?? [])
}

/**
 * Adds a new item to the stock, once: a lost one is recognised by its photo, or its name, and the time of its stock-in. The
 * user is asked even if the form has changed since, because he may have corrected the name.
 */
export async function createGood(good: GoodRecord) {
  const added = await create(good)
  if (added.code === 200 && Number(good.productCount) > 1 && mayList()) learnOtherPieces(good).catch(console.error)
  return added
}
