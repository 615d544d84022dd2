/** The oldest phones that the app runs on: iOS and the Chromium of the web view. The README names them. */
export const oldestPhones = { ios: 15, chrome: 100 }

/** The first version that knows something, if only in part. */
const since = (support) =>
  Math.min(
    ...[support]
      .flat()
      .filter(({ flags, prefix, alternative_name }) => !flags && !prefix && !alternative_name)
      .map(({ version_added }) => parseFloat(String(version_added).replace('≤', '')) || Infinity),
  )
/** Whether one of them lacks something, by its entry in `@mdn/browser-compat-data`. */
export const isMissing = ({ support: { safari_ios, chrome } }) =>
  since(safari_ios) >= oldestPhones.ios + 1 || since(chrome) > oldestPhones.chrome
