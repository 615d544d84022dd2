import { useCreateOnce } from '@/hooks/create-once'
import type { GoodRecord } from '@/models/good/record'
import { LogType } from '@/models/search'
import { goodService } from '@/services/good'
import { useUserStore } from '@/store/user'

const latest = { pageIndex: 1, pageSize: 24, shortcut: { timeSort: 1 }, select: {} }
const mainPicture = ({ imgUrlList }: GoodRecord) => imgUrlList.find(({ type }) => type === 1)!.url

/** Takes a new item into stock, and only once: the same name and picture tell it. */
export function useCreateGood() {
  const { hasPermission } = useUserStore()
  return useCreateOnce({
    send: goodService.addGood,
    async find(sent: GoodRecord) {
      if (!hasPermission('products_manage')) return // a refusal would close the form
      const { code, data } = await goodService.getGoodListNew({
        ...latest,
        keyWords: sent.name,
        type: LogType.goodName,
      })
      const found = code === 200 ? data?.list.find(({ imgUrl }) => imgUrl === mainPicture(sent)) : undefined
      return found && { id: found.id, showCode: found.showCode }
    },
    question: ({ showCode }) => ({
      title: '商品可能已入库',
      message: `上次提交没有收到结果，库存中已有名称和图片相同的商品（编号 ${showCode}），是同一件吗？`,
      cancelText: '不是，继续入库',
      confirmText: '是同一件',
    }),
  })
}
