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

// The home tab's script comes after the start script, which can run meanwhile.
import('./pages/tab-pages/home/index.vue').catch(() => {})
