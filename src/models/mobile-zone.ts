/** The countries whose mobile numbers the app takes, with the numbers that each accepts. */
export interface MobileZone {
  id: number
  name: string
  /** The server's text for the country code. */
  area: string
  numbers: RegExp
}

export const mobileZones: MobileZone[] = [
  { id: 1, name: '+86 中国大陆', area: '86', numbers: /^[12][3-9]\d{9}$/ },
  { id: 2, name: '+0081 日本', area: '0081', numbers: /^(\d{10}|(\d{3}-\d{3}|\d{2}-\d{4}|\d{3}-\d{4})-\d{4})$/ },
]

/** The first country to which a mobile number fits. */
export const zoneOfMobile = (mobile: string) => mobileZones.find(({ numbers }) => numbers.test(mobile))
