import { ref } from 'vue'
import { useSave } from '@/hooks/save'
import { savePrices } from '@/layout-components/goods/save-prices'
import { GoodPriceType, repriced } from '@/models/good/price'
import { b2bService } from '@/services/b2b'
import { openForAnswer } from '@/shell'
import { showToast } from '@/utils/toast'
import type { OwnRow } from './components/own-item.vue'

/**
 * Offers own goods to peers, takes them back and changes their peer price. `uploaded` is called once all chosen goods
 * are offered.
 */
export function useOwnActions(uploaded: () => void) {
  const busy = ref(false)
  const idsOf = ({ id, showCode }: OwnRow) => ({ id, productShowCode: showCode })

  const { save: upload } = useSave(
    {
      stays: true,
      check(rows: OwnRow[]) {
        if (!rows.length) showToast({ message: '当前暂无选中商品' })
        return rows.length > 0
      },
      send: (rows) =>
        b2bService.batchUploadProduct({ param: rows.map((row) => ({ ...idsOf(row), peerPrice: row.peerPrice })) }),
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
