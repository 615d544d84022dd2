/**
 * Whether a keyboard has used a key for itself, such as the Enter that accepts a word. `isComposing` doesn't tell: on
 * Android it is also true for "send" and "search" while the last word is underlined, and in Safari it is false too early.
 */
export const isUsedByKeyboard = ({ keyCode }: KeyboardEvent) => keyCode === 229
