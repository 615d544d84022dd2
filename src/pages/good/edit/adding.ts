import type { GoodRecord } from '@/models/good/record'
import { LogType } from '@/models/search'
import { goodService } from '@/services/good'
import { useUserStore } from '@/store/user'
import { confirm } from '@/utils/dialogs'
import { hideToast, showToast } from '@/utils/toast'

const latest = { pageIndex: 1, pageSize: 24, shortcut: { timeSort: 1 }, select: {} }
const mainPicture = ({ imgUrlList }: GoodRecord) => imgUrlList.find(({ type }) => type === 1)!.url

/** Takes a new item into stock. An attempt without an answer may have arrived all the same: before the next one the stock is searched for it. */
export function useAdding() {
  const { hasPermission } = useUserStore()
  let unanswered: GoodRecord | undefined

  async function findSent(sent: GoodRecord) {
    if (!hasPermission('products_manage')) return // a refusal would close the form
    const { code, data } = await goodService.getGoodListNew({ ...latest, keyWords: sent.name, type: LogType.goodName })
    return code === 200 ? data?.list.find(({ imgUrl }) => imgUrl === mainPicture(sent)) : undefined
  }
  return async function add(record: GoodRecord) {
    const found = unanswered && (await findSent(unanswered))
    if (found) {
      hideToast()
      const { id, showCode } = found
      const answer = await confirm({ title: '商品可能已入库', message: `上次提交没有收到结果，库存中已有名称和图片相同的商品（编号 ${showCode}），是同一件吗？`, cancelText: '不是，继续入库', confirmText: '是同一件', tellDismissal: true })
      if (answer !== 'cancel') return { code: answer === 'confirm' ? 200 : 0, msg: '', data: { id, showCode } }
      showToast({ type: 'loading', message: '加载中' })
    }
    unanswered = record
    const answer = await goodService.addGood(record)
    unanswered = undefined
    return answer
  }
}
