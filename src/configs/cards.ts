import { appConfig } from '.'

const settings = import.meta.env

/** What all cards of the mini-program that checks official prices have in common. */
export const priceCard = {
  id: appConfig.checkWechatMpId,
  picture: settings.VITE_PRICE_CARD_PICTURE ?? '/static/images/official-price/official-hot.png',
  /** The web address for a WeChat without mini-programs. */
  url: settings.VITE_PRICE_WEB_URL ?? '',
}

/** The card of the marketplace's mini-program. */
export const marketCard = { id: appConfig.b2bWechatMpId, url: settings.VITE_B2B_WEB_URL ?? '' }
/** The cover of a shop without a logo. */
export const shopCardPicture = settings.VITE_B2B_CARD_PICTURE ?? '/static/images/b2b-recommend-advertise.png'
