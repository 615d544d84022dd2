import { isInTransit, isOffShelf } from '@/models/good/states'
import { type Context, refuse } from '../../store/context.ts'
import { visibleResult, search } from '../../store/good-search.ts'
import { called, noteOperation, type Good, type Hold, holdsOf, offerToPeers, shelve } from '../../store/goods.ts'
import { changesGood, chosenGood, need } from '../../store/rights.ts'
import { takeIn } from '../../store/transfers.ts'
import type { Operations } from '../operations.ts'

/** The goods with these ids or, with `selectAll` 1, all results of a search. */
interface Choice {
  ids: string[]
  selectAll?: 1 | 2
  resultId?: string
}

/** The goods to change; refused if one of them can't be changed. */
function chosenGoods({ ids, selectAll, resultId = '' }: Choice, context: Context) {
  const changes = changesGood(context)
  const goods = selectAll === 1 ? visibleResult(context, resultId) : ids.map((id) => chosenGood(context, id))
  return goods.map((good) =>
    good.deleteTime ? refuse(`${called(good)}已被删除`) : changes(good) ? good : refuse(`暂无权限修改${called(good)}`),
  )
}

const keptOnShelf: Partial<Record<Hold, string>> = {
  booked: '已被预订',
  matched: '已被找货锁定',
  dd: '已被抖店锁定',
}
/** What is kept for somebody stays on the shelf. Once it was on its way, it may wait in the stock. */
function mayChangeShelf(good: Good, wanted: number) {
  if (isOffShelf(good)) refuse(`${called(good)}已下架`)
  const hold = wanted === 1 && !isInTransit(good) && holdsOf(good).find((one) => keptOnShelf[one])
  if (hold) refuse(`${called(good)}${keptOnShelf[hold]}`)
}

export const operations: Operations = {
  '/api/Product/SelectAllRecord': (query, context) => context.world.keep(context.user, search(context, query)),

  '/api/Product/SaveStatusInfo': ({ status, ...choice }, context) => {
    const goods = chosenGoods(choice, context)
    const wanted = status === 1 ? 1 : 3
    for (const good of goods) mayChangeShelf(good, wanted)
    for (const good of goods) {
      if (isInTransit(good)) takeIn(context, good, wanted)
      else shelve(good, wanted, context)
      if (status === 1) offerToPeers(good, false)
    }
  },
  '/api/Product/SaveLockStatusInfo': ({ status, ...choice }, context) => {
    need(context, 'products_manage_lock')
    for (const good of chosenGoods(choice, context)) {
      good.locked = status === 1
      noteOperation(
        good,
        context,
        good.locked ? '信息锁定' : '信息解锁',
        good.locked ? '商品信息已锁定' : '商品信息已解锁',
      )
    }
  },
}
