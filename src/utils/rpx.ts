/** A length in rpx, of which the window's width has 750, for styles that are set in scripts. */
export const rpx = (length: number) => `${length / 100}rem`

/** The same length in pixels. As in the style sheets, it stops growing in windows wider than 480 pixels. */
export const toPixels = (length: number) => (length * Math.min(window.innerWidth, 480)) / 750

/** A length for elements that contain text: it grows with the text size that the user has set on the phone. */
export const textRpx = (length: number) => `calc(${length / 100}rem * var(--text-scale))`
