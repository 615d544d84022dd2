import { createOnce, isMadeSince } from '@/hooks/create-once'
import type { GoodRecord } from '@/models/good/record'
import { LogType } from '@/models/search'
import { type NewGood, goodService } from '@/services/good'
import { useUserStore } from '@/store/user'

const latest = { pageIndex: 1, pageSize: 24, shortcut: { timeSort: 1 }, select: {} }

/**
 * Adds a new item to the stock, once: a lost one is recognised by its name and the time of its stock-in. The user is
 * asked even if the form has changed since, because he may have corrected the name.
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
    // Who sees only some warehouses doesn't find what has gone into another one.
    const none = hasPermission('products_manage_select_specify_warehouse') ? null : undefined
    if (!hasPermission('products_manage_businessstatus'))
      return named.find((good) => good.stockInDate === stockInDate) ?? none
    const histories = await Promise.all(named.map(({ id }) => ask(goodService.getGoodBusinessStatus({ id }))))
    return named.find((_, at) => histories[at]!.every(({ operateTime }) => isMadeSince(operateTime, since))) ?? none
  },
  question: ({ showCode }) => ({
    title: '商品可能已入库',
    message: `上次提交没有收到结果，但商品已入库（编号 ${showCode}），是同一件吗？`,
    cancelText: '不是，继续入库',
    confirmText: '是同一件',
  }),
})
