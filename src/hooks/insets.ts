import { computed } from 'vue'
import { useAppStore } from '@/store/app'

/** What the phone keeps of each edge, in pixels. Styles have --inset-top and --inset-bottom. */
export const useInsets = () => computed(() => useAppStore().getSafeAreaInsets)
