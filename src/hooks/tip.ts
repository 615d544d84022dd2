import { ref } from 'vue'
import { hiddenTipKey } from '@/configs/storage-keys'
import { storage } from '@/device/storage'

/** A notice that stays away on this phone once it was closed. Pages that use the same key share it. */
export function useTip(key: string) {
  const tipVisible = ref(true)
  storage.getStorage(hiddenTipKey(key)).then((hidden) => hidden && (tipVisible.value = false), console.error)
  return {
    tipVisible,
    tipClose() {
      tipVisible.value = false
      storage.setStorage(hiddenTipKey(key), true).catch(console.error)
    },
  }
}
