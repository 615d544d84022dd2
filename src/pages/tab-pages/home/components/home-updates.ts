import { StorageTypes } from '@/configs/storage-keys'
import { onSeen } from '@/hooks/on-seen'
import type { HelpCenterItem, HomeBanner } from '@/models/home'
import { loadWithCopy, kept } from '@/store/kept'
import { renewRights } from '@/store/rights'

const REFRESH_AFTER = 60_000

/** Renews what may change while the home page is open: banners, help entries and the user's rights. */
export function useHomeUpdates() {
  const banners = kept<HomeBanner[]>(StorageTypes.VNX_HOME_BANNER, [])
  const loadBanners = loadWithCopy([banners], ({ commonService }) => commonService.getBanner(), banners.keep)
  const helpEntries = kept<HelpCenterItem[]>(StorageTypes.VNX_HELP_CENTER, [])
  const loadHelpEntries = loadWithCopy(
    [helpEntries],
    ({ commonService }) => commonService.getHelperCenterList(),
    helpEntries.keep,
  )

  let refreshed: number | undefined
  onSeen(() => {
    if (refreshed !== undefined && Date.now() - refreshed <= REFRESH_AFTER) return
    // On opening, the rights have just been loaded.
    if (refreshed !== undefined) void renewRights(REFRESH_AFTER)
    refreshed = Date.now()
    void loadHelpEntries()
    void loadBanners()
  })
  return { banners, helpEntries }
}
