import type { LabelPrinter } from '@/device/label-printer'
import { type LabelTemplate, boardOf } from '@/models/print'
import { printService } from '@/services/print'
import { getUrlBase64 } from '@/utils/base64'

/** How many labels are made at a time. */
const BATCH = 10

/** Makes the labels of the chosen goods ahead of the printer. A label is known by the index of its item. */
export function makeLabels(
  goods: readonly { id: string }[],
  template: LabelTemplate,
  printer: Pick<LabelPrinter, 'draw'>,
) {
  const labels = new Map<number, Promise<string>>()
  const failed = new Set<number>()
  let wanted = true

  async function askForPictures(positions: number[]) {
    const { code, data, msg } = await printService.batchGetPrintImage(
      positions.map((at) => ({ printId: template.id, productId: goods[at]!.id })),
    )
    if (code !== 200) throw new Error(msg)
    // Pictures belong to the goods by their order: if one is missing, the next items would get wrong prices.
    if (data?.length !== positions.length) throw new Error('the server has not drawn every label')
    return data
  }
  async function make(address: string) {
    const picture = await getUrlBase64(address)
    if (!wanted) throw new Error('the label is no longer wanted')
    return printer.draw(picture, boardOf(template))
  }

  /** Makes the missing labels from this index to the end of its batch. Resolves when all are ready or have failed. */
  function prepare(from: number) {
    const end = Math.min(goods.length, from - (from % BATCH) + BATCH)
    const batch = Array.from({ length: end - from }, (_, at) => from + at)
    const missing = batch.filter((position) => !labels.has(position))
    const pictures = missing.length ? askForPictures(missing) : Promise.resolve([])
    missing.forEach((position, at) => {
      const label = pictures.then((list) => make(list[at]!.imageUrl))
      label.catch(() => failed.add(position))
      labels.set(position, label)
    })
    return Promise.allSettled(batch.map((position) => labels.get(position)))
  }

  return {
    prepare,
    /** Answers a label, and waits for it if necessary. In the middle of a batch the next one is begun. */
    at(position: number) {
      void prepare(position)
      if (position % BATCH === BATCH / 2) void prepare(position + BATCH / 2)
      return labels.get(position)!
    },
    /** Drops the labels before this index, which are printed. */
    forget: (position: number) => [...labels.keys()].forEach((at) => at < position && labels.delete(at)),
    /** Drops failed labels, so that they are made again. */
    forgetFailed() {
      failed.forEach((position) => labels.delete(position))
      failed.clear()
    },
    drop: () => void (wanted = false),
  }
}
