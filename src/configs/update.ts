const settings = import.meta.env

/** Verifies our update packages. Without it none is installed. */
export const updateKey = settings.VITE_UPDATE_KEY ?? ''
/** The app's pages in the stores, and where Android users without a store download it. */
export const storePages = {
  ios: settings.VITE_APP_STORE_URL ?? '',
  android: settings.VITE_ANDROID_ID ? `market://details?id=${settings.VITE_ANDROID_ID}` : '',
  download: settings.VITE_DOWNLOAD_URL ?? '',
}
