import { nextTick, onBeforeUnmount, ref, watch } from 'vue'

/**
 * Keeps a layer in the document until it has moved out. Its styles move it in and out by `open`, so that
 * one that is opened again on its way out turns round where it is.
 */
export function usePresence(visible: () => boolean | undefined, duration: () => number) {
  const present = ref(!!visible())
  const open = ref(false)
  let timer: ReturnType<typeof setTimeout>

  async function enter() {
    present.value = true
    await nextTick()
    void document.body.offsetWidth // a browser moves only what it has drawn elsewhere before
    open.value = !!visible()
  }
  function leave() {
    open.value = false
    timer = setTimeout(() => (present.value = false), duration())
  }
  if (present.value) void enter()
  watch(visible, (now) => {
    clearTimeout(timer)
    if (now) void enter()
    else leave()
  })
  onBeforeUnmount(() => clearTimeout(timer))

  return { present, open }
}
