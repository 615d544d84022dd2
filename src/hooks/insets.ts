import { computed } from 'vue'
import { useAppStore } from '@/store/app'

/** The edges of the screen that belong to the phone, in pixels. Styles have --inset-top and --inset-bottom. */
export const useInsets = () => computed(() => useAppStore().getSafeAreaInsets)
