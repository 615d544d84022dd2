import { creditNews } from '@/models/open-money'
import { changedMeanwhile } from '@/saving/change-once'
import type { SaleForm } from './form'

/**
 * Loads the billed reservation or sourcing order again. While the form was open, a colleague may have changed its
 * customer, deposits or pieces, or the customer may have paid. False if the user has to look at the new values first, or
 * if they didn't come. What comes when it `isLate` changes nothing.
 */
export async function renewBilled(
  { load, hasDeposit, depositMatchId, values, deduction, credit, renewDeposit }: SaleForm,
  isLate = () => false,
) {
  if (!load || !hasDeposit.value) return true
  const { code, data } = await load()
  if (code !== 200 || !data || isLate()) return false
  const { customer, lines = [] } = data.values
  const kind = depositMatchId.value ? 'sourcing' : 'reservation'
  if (!lines.length) {
    await changedMeanwhile(kind, '原订单已取消或已开单')
    return false
  }
  const isOtherCustomer = customer?.id !== values.customer?.id
  // A search that was taken up again may have found another item.
  const hasOtherGoods = !lines.some(({ id }) => values.lines.some((line) => line.id === id))
  const changes = values.lines.flatMap((line) => {
    const present = lines.find(({ id }) => id === line.id)
    const isSame =
      !present || (['depositPrice', 'isPayDeposit', 'count'] as const).every((key) => present[key] === line[key])
    return isSame ? [] : [{ line, present }]
  })
  const news = creditNews(data.credit, credit.value)
  renewDeposit(data)
  const isSameOrder = !isOtherCustomer && !hasOtherGoods && !changes.length
  if (isSameOrder && !news) return true

  for (const { line, present } of changes) {
    const { depositPrice, isPayDeposit, count, productCount } = present
    Object.assign(line, { depositPrice, isPayDeposit, count, productCount })
  }
  if (hasOtherGoods) values.lines = lines
  await changedMeanwhile(
    kind,
    isSameOrder
      ? `${news}\n请核对后再开单`
      : `原订单刚刚有变更，请核对客户、${hasOtherGoods ? '商品和定金' : '定金和数量'}后再开单`,
  )
  if (hasOtherGoods) deduction.goodsChanged()
  if (isOtherCustomer) deduction.customerChanged(customer)
  return false
}
