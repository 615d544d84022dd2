import { defineComponent, h, onErrorCaptured, onMounted, ref } from 'vue'

/** A row of a list. If its record can't be drawn, because something is missing in it, only this row says so. */
export const ListRow = defineComponent((_, { slots }) => {
  const broken = ref(false)
  let stands = false
  function fail(error: unknown) {
    console.error('a row could not be drawn', error)
    broken.value = true
  }
  onMounted(() => (stands = true))
  onErrorCaptured((error) => {
    if (stands) return
    fail(error)
    return false
  })
  function content() {
    try {
      return slots.default?.()
    } catch (error) {
      fail(error)
    }
  }
  return () => h('div', (!broken.value && content()) || h('p', { class: 'broken' }, '这条记录加载失败'))
})
