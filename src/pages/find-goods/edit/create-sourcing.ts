import { hasAmount, useCreateOnce } from '@/hooks/create-once'
import { type DepositMatchPayload, type DepositMatchRow, SourcingState } from '@/models/sourcing'
import { orderService } from '@/services/order'
import { toSourcingSelect } from '../sections'

const isSame = (
  { products: [wanted] }: DepositMatchRow,
  { productInfo, depositAmount, budgetAmount }: DepositMatchPayload,
) =>
  wanted?.productInfo.name === productInfo.name &&
  hasAmount(wanted.depositPrice, depositAmount) &&
  hasAmount(wanted.budgetAmount, budgetAmount)

/** Creates a sourcing order, once: a lost one is recognised by customer, item name and amounts. */
export const useCreateSourcing = () =>
  useCreateOnce({
    send: orderService.serverFindGood,
    async find(sent: DepositMatchPayload) {
      const { data } = await orderService.getFindGoodList({
        pageIndex: 1,
        pageSize: 20,
        shortcut: { orderStatus: SourcingState.SEARCHING, timeSort: 1 },
        select: toSourcingSelect({ customerId: [{ customerId: sent.customerId }] }),
      })
      const found = data?.list.find((row) => isSame(row, sent))
      const order = found && (await orderService.getFindGoodDetail({ id: found.id })).data
      return order ? { id: order.id, showCode: order.showCode } : undefined
    },
    question: ({ showCode }) => ({
      title: '找货单可能已创建',
      message: `上次提交没有收到结果，该客户已有商品和金额相同的找货单（单号 ${showCode}），是同一单吗？`,
      cancelText: '不是，继续新增',
      confirmText: '是同一单',
    }),
  })
