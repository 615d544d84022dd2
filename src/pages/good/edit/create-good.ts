import { createOnce, isMadeSince } from '@/hooks/create-once'
import type { GoodRecord } from '@/models/good/record'
import { LogType } from '@/models/search'
import { type NewGood, goodService } from '@/services/good'
import { useUserStore } from '@/store/user'

const latest = { pageIndex: 1, pageSize: 24, shortcut: { timeSort: 1 }, select: {} }

/**
 * Takes a new item into stock, and only once: a lost one is recognised by its name and by when it came in. Whatever
 * comes in next is asked about, because the name may have been corrected in the draft.
 */
export const createGood = createOnce<GoodRecord, NewGood>({
  kind: 'good',
  subject: () => '',
  send: (good) => goodService.addGood(good),
  async find({ name, stockInDate }, ask, since) {
    const { hasPermission } = useUserStore()
    if (!hasPermission('products_manage')) return null
    const { list } = await ask(goodService.getGoodListNew({ ...latest, keyWords: name, type: LogType.goodName }))
    const named = list.filter((good) => good.name === name)
    if (!hasPermission('products_manage_businessstatus')) return named.find((good) => good.stockInDate === stockInDate)
    const histories = await Promise.all(named.map(({ id }) => ask(goodService.getGoodBusinessStatus({ id }))))
    return named.find((_, at) => histories[at]!.every(({ operateTime }) => isMadeSince(operateTime, since)))
  },
  question: ({ showCode }) => ({
    title: '商品可能已入库',
    message: `上次提交没有收到结果，但商品已入库（编号 ${showCode}），是同一件吗？`,
    cancelText: '不是，继续入库',
    confirmText: '是同一件',
  }),
})
