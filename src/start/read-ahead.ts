import { StorageTypes, userCopies } from '@/configs/storage-keys'
import { storage } from '@/device/storage'

// This runs before the rest of the start script has arrived.
storage.readAhead([
  StorageTypes.VNX_DEVICE_ID,
  StorageTypes.VNX_ENV,
  StorageTypes.VNX_USER_INFO,
  StorageTypes.VNX_SPLASH_SCREEN,
  StorageTypes.LOGIN_CHECK_UPDATE_STATE,
  ...userCopies,
])

// Older iPhones ignore the preloads in the page's head, so the home tab's script is requested here.
import('../pages/tab-pages/home/index.vue').catch(() => {})
