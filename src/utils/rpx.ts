/** A length in 1/750 of the window's width, for a style that is computed. */
export const rpx = (length: number) => `${length / 100}rem`

/** The same length in pixels; like the styles it stops growing on wide windows. */
export const toPixels = (length: number) => (length * Math.min(window.innerWidth, 480)) / 750

/** A length that holds text: it grows with the text size that the user has set on the phone. */
export const textRpx = (length: number) => `calc(${length / 100}rem * var(--text-scale))`
