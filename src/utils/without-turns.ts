/**
 * A text without the marks for Arabic and Hebrew that some people have in their WeChat names: whatever stands behind such a
 * name would be read backwards, also a code or a phone number.
 */
export const withoutTurns = (written: string) => written.replace(/[\u202a-\u202e\u2066-\u2069]/g, '')
