/** A check of a row's value, and what the user reads when it fails. */
export interface FormRule {
  validate: (value: any) => boolean // eslint-disable-line @typescript-eslint/no-explicit-any -- each row has values of its own
  message: string
}

export const VnxRegex = {
  cnMobile: /^1[3-9]\d{9}$/,
  /** With or without hyphens. */
  jpMobile: /^0[5-9]0-?\d{4}-?\d{4}$/,
  /** Small and capital letters and digits, and the signs of a keyboard. */
  password: /^(?=.*[a-z])(?=.*[A-Z])(?=.*\d)[!-~]{1,20}$/,
}

// Emoji. Signs such as ® and ™ are allowed in brand names, and are emoji only with U+FE0F behind them; digits with
// U+20E3.
const emoji = /\p{Emoji_Presentation}|[\u{1F000}-\u{1FAFF}]|\uFE0F|\u20E3/u

export const emojiRule: FormRule[] = [{ validate: (text) => !emoji.test(String(text)), message: '不支持输入表情' }]
export const blankRule: FormRule[] = [{ validate: (text) => String(text).trim() !== '', message: '不能只输入空格' }]
/** Days and the like. */
export const wholeRule = (label: string): FormRule[] => [
  { validate: (text) => /^\d+$/.test(String(text)), message: `${label}需输入整数` },
]
export const positiveRule: FormRule[] = [
  { validate: (text) => /^[1-9]\d*$/.test(String(text)), message: '请输入正整数' },
]
export const mobileRule: FormRule[] = [
  {
    validate: (text) => VnxRegex.cnMobile.test(String(text)) || VnxRegex.jpMobile.test(String(text)),
    message: '手机号格式错误',
  },
]
/** Waybills of SF Express: "SF" and 12 to 15 digits, or the 12 digits of old ones. */
export const sfRule: FormRule[] = [
  { validate: (text) => /^(SF\d{12,15}|\d{12})$/i.test(String(text).trim()), message: '请输入正确的顺丰单号' },
]
