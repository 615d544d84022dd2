import { reactive, toRaw } from 'vue'
import { type CheckItem, goodOfTag } from '@/models/count'
import { inventoryService } from '@/services/inventory'

/**
 * Finds the goods of the tags that were read, with one request a second. Tags whose request failed are asked for again,
 * so that none is lost.
 */
export function createTagMatching(id: string, ask = inventoryService.getRFIDCheckList, pace = 1000) {
  const matching = reactive({
    lines: [] as CheckItem[],
    /** Tags that were read, but whose goods are not loaded yet. */
    waiting: [] as string[],
    failed: false,
  })
  let seen = new Set<string>()
  let timer: ReturnType<typeof setTimeout> | undefined
  let asking: Promise<void> | undefined

  async function match() {
    const productIds = [...matching.waiting]
    // The user sees only the first of several failures in a row.
    const answer = await ask({ id, productIds }, matching.failed).catch(console.error)
    matching.failed = answer?.code !== 200
    if (answer?.code !== 200) return
    matching.waiting.splice(0, productIds.length)
    matching.lines.push(...(answer.data ?? []))
  }
  const matchNow = () => (asking ??= match().finally(() => (asking = undefined)))

  return {
    matching,
    add(tags: string[]) {
      const read = new Set(tags.map(goodOfTag).filter((good) => good && !seen.has(good)))
      for (const good of read) seen.add(good)
      matching.waiting.push(...read)
      if (!matching.waiting.length || timer || asking) return
      timer = setTimeout(() => {
        timer = undefined
        if (matching.waiting.length) void matchNow()
      }, pace)
    },
    /** Loads the goods of all remaining tags; false if some couldn't be loaded. */
    async finish() {
      await asking
      matching.failed = false
      while (matching.waiting.length && !matching.failed) await matchNow()
      return !matching.failed
    },
    /** Answers the goods that were found, and begins anew. Without Vue's proxies thousands are handed over at once. */
    take() {
      const found = toRaw(matching.lines)
      seen = new Set()
      matching.lines = []
      return found
    },
  }
}
