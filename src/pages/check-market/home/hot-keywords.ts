import { onBeforeMount, onBeforeUnmount, ref } from 'vue'
import { checkMarketService } from '@/services/check-market'
import { usePage } from '@/shell'

const TURN_AFTER = 5000
const COUNT = 10

/** Shows popular searches in turn as the search box's placeholder, as long as the user has typed nothing. */
export function useHotKeywords() {
  const page = usePage()
  const text = ref('')
  let words = ['']
  let place = 0
  let focused = false
  let gone = false
  let timer: ReturnType<typeof setInterval>

  const stop = () => clearInterval(timer)
  const isHot = () => words.includes(text.value)
  function start() {
    stop()
    if (!gone && !focused && isHot()) timer = setInterval(showNext, TURN_AFTER)
  }
  function showNext() {
    if (!page.shown) return
    place = (place + 1) % COUNT
    text.value = words[place] ?? ''
    if (place === COUNT - 1) void renew()
  }

  async function loadWords() {
    const { code, data } = (await checkMarketService.getHotSkuKeywords().catch(console.error)) ?? {}
    return code === 200 && data ? Array.from({ length: COUNT }, (_, at) => data[at]?.skuName ?? '') : undefined
  }
  /** The current placeholder stays until the next turn. */
  async function renew() {
    stop()
    const fresh = await loadWords()
    if (!fresh) return
    words = isHot() ? [text.value, ...fresh] : fresh
    place = 0
    start()
  }
  onBeforeMount(async () => {
    const fresh = await loadWords()
    if (!fresh) return
    if (isHot()) text.value = fresh[0]!
    words = fresh
    start()
  })
  onBeforeUnmount(() => {
    gone = true // ignores an answer that comes after the page has closed
    stop()
  })

  return {
    text,
    renew,
    focus() {
      focused = true
      stop()
    },
    leave() {
      focused = false
      start()
    },
  }
}
