import { StorageTypes, userCopies } from '@/configs/storage-keys'
import { storage } from '@/device/storage'

// Runs by itself, before the rest of the start script has arrived.
storage.readAhead([
  StorageTypes.VNX_DEVICE_ID,
  StorageTypes.VNX_ENV,
  StorageTypes.VNX_USER_INFO,
  StorageTypes.VNX_SPLASH_SCREEN,
  StorageTypes.LOGIN_CHECK_UPDATE_STATE,
  ...userCopies,
])

// Older iPhones pass over the preloads in the page's head: this asks them for the home tab's script before the start script does.
import('./pages/tab-pages/home/index.vue').catch(() => {})
