/** The app's own version: the store's part, and the build that update packages raise. */
export const version = { name: '1.0.93', code: 250110002 }
