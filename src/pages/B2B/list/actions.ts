import { ref } from 'vue'
import { useSave } from '@/hooks/save'
import { savePrices } from '@/layout-components/goods/save-prices'
import { GoodPriceType, repriced } from '@/models/good/price'
import { isOffShelf } from '@/models/good/states'
import { changedMeanwhile } from '@/saving/change-once'
import { b2bService } from '@/services/b2b'
import { goodService } from '@/services/good'
import { openForAnswer } from '@/shell'
import { compare } from '@/utils/money'
import { allRows } from '@/utils/request/all-rows'
import { notSent } from '@/utils/request/types'
import { showToast } from '@/utils/toast'
import type { OwnRow } from './components/own-item.vue'

/**
 * Offers own goods to peers, takes them back and changes their peer price. `uploaded` is called once all chosen goods
 * are offered, `drop` for each that is gone.
 */
export function useOwnActions(uploaded: () => void, drop: (row: OwnRow) => void) {
  const busy = ref(false)
  const idsOf = ({ id, showCode }: OwnRow) => ({ id, productShowCode: showCode })

  /**
   * Whether the goods still have the prices that the user sees. Otherwise he is told, and the list loads again. Those
   * that are gone are named by the server's refusal, and then no longer in the way.
   */
  async function havePricesShown(rows: OwnRow[]) {
    const gone = new Set(rows)
    const productId = rows.map(({ id }) => id)
    for await (const good of allRows((paging) => goodService.getGoodListNew({ ...paging, productId }))) {
      const row = rows.find(({ id }) => id === good.id)
      if (!row || isOffShelf(good)) continue
      gone.delete(row)
      if (compare(good.peerPrice, row.peerPrice) === 0) continue
      row.peerPrice = good.peerPrice // the reload may not reach it
      await changedMeanwhile('good', '所选商品的同行价刚刚有变动，请核对后再上架')
      return false
    }
    gone.forEach(drop)
    return true
  }

  const { save: upload } = useSave(
    {
      stays: true,
      check(rows: OwnRow[]) {
        if (!rows.length) showToast({ message: '当前暂无选中商品' })
        return rows.length > 0
      },
      async send(rows) {
        if (!(await havePricesShown(rows))) return notSent
        return b2bService.batchUploadProduct({
          param: rows.map((row) => ({ ...idsOf(row), peerPrice: row.peerPrice })),
        })
      },
      done() {
        uploaded()
        showToast({ type: 'success', message: '操作成功' })
      },
    },
    busy,
  )

  const { save: takeDown } = useSave(
    {
      stays: true,
      question: { title: '提示', message: '是否确认下架该商品？' },
      send: (row: OwnRow) =>
        b2bService.offShelfProduct({ param: [idsOf(row)] }, () => ({
          type: 'update-good',
          detail: { id: row.id, item: { b2BStatus: 2 } },
        })),
    },
    busy,
  )

  const { save: savePrice } = useSave(
    {
      stays: true,
      send: ({ row, price }: { row: OwnRow; price: string }) =>
        savePrices(
          [
            {
              id: row.id,
              key: 'peerPrice',
              before: row.peerPrice,
              price,
              priceType: GoodPriceType.peerPrice,
              remark: '',
            },
          ],
          ([saved]) => repriced(row, 'peerPrice', saved!.price),
        ),
    },
    busy,
  )
  async function changePrice(row: OwnRow) {
    const answer = await openForAnswer('pages/B2B/list/change-price', { price: String(row.peerPrice || 0) })
    if (answer) await savePrice({ row, price: answer.price })
  }

  return { busy, upload, takeDown, changePrice }
}
