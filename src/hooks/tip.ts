import { ref } from 'vue'
import { hiddenTipKey } from '@/configs/storage-keys'
import { storage } from '@/device/storage'

/** A notice that stays closed on this phone once the user has closed it. Pages with the same key share it. */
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
