/** A length in 1/750 of the window's width, for a style that is computed. */
export const rpx = (length: number) => `calc(${length} * var(--rpx))`
