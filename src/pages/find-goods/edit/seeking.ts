import { useAdding } from '@/hooks/adding'
import { isHidden } from '@/models/rights'
import { type DepositMatchPayload, type DepositMatchRow, SourcingState } from '@/models/sourcing'
import { orderService } from '@/services/order'
import { compare } from '@/utils/money'

const isSame =
  ({ productInfo, depositAmount, budgetAmount }: DepositMatchPayload) =>
  ({ products: [wanted] }: DepositMatchRow) =>
    wanted?.productInfo.name === productInfo.name &&
    (isHidden(wanted.depositPrice) || compare(wanted.depositPrice, depositAmount) === 0) &&
    (isHidden(wanted.budgetAmount) || compare(wanted.budgetAmount, budgetAmount) === 0)

/** Begins a search, and only once: the customer, the item's name and the amounts tell it. */
export const useSeeking = () =>
  useAdding({
    send: orderService.serverFindGood,
    async find(sent: DepositMatchPayload) {
      const { data } = await orderService.getFindGoodList({
        pageIndex: 1,
        pageSize: 20,
        shortcut: { orderStatus: SourcingState.SEARCHING, timeSort: 1 },
        select: { customerId: [sent.customerId] },
      })
      const row = data?.list.find(isSame(sent))
      const match = row && (await orderService.getFindGoodDetail({ id: row.id })).data
      return match ? { id: match.id, showCode: match.showCode } : undefined
    },
    question: ({ showCode }) => ({
      title: '找货单可能已创建',
      message: `上次提交没有收到结果，该客户已有商品和金额相同的找货单（单号 ${showCode}），是同一单吗？`,
      cancelText: '不是，继续新增',
      confirmText: '是同一单',
    }),
  })
