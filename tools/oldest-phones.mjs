/** The oldest phones that the app runs on: iOS and the Chromium of the web view. The README names them. */
export const oldestPhones = { ios: 15, chrome: 100 }
