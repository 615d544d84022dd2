import { watch } from 'vue'
import { type PagePath, usePage } from '@/shell'
import { openGuidance } from '@/utils/guidance'

/** Opens a guidance page once what it explains `isThere`, and never over another page. */
export function useGuidance(key: string, route: PagePath, isThere: () => boolean) {
  const page = usePage()
  watch(
    () => page.shown && isThere(),
    (isDue) => isDue && void openGuidance(key, route),
  )
}
