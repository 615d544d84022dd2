const settings = import.meta.env

/** How users reach customer service. Missing settings are empty. */
export const contacts = {
  wechat: settings.VITE_SERVICE_WECHAT ?? '',
  wechatAccount: 'Vornex商家版',
  mail: settings.VITE_SERVICE_MAIL ?? '',
  phone: settings.VITE_SERVICE_PHONE ?? '',
  /** The web form that asks for an account's cancellation. */
  cancellationUrl: settings.VITE_CANCELLATION_URL ?? '/embed/cancellation',
  /** The web form by which a merchant applies for a further shop. */
  newShopUrl: settings.VITE_NEW_SHOP_URL ?? '/embed/new-shop',
}

/** The web page that explains roles. */
export const roleTutorialUrl = settings.VITE_ROLE_TUTORIAL_URL ?? '/embed/role-tutorial'

/** The login that sees the log of failed requests. */
const debugLogin = settings.VITE_DEBUG_LOGIN ?? ''
export const isDebugLogin = (login: string) => debugLogin !== '' && login === debugLogin
