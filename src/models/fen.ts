/** Whom the 95分 channel calls about a shop's sign-up. */
export interface FenAdRegInfo {
  shopName: string
  mobile: string
}
