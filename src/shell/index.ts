export type { Query } from './address'
export { forgetFrameSteps } from './back-key'
export { bus } from './bus'
export { keyboardHeight } from './keyboard'
export {
  askPage,
  closePage,
  getUniquePickEvent,
  goBack,
  hasLeft,
  leavePage,
  leaveTask,
  openAddress,
  openForAnswer,
  openFromHome,
  openPage,
  openPages,
  preparePages,
  relaunch,
  renewPage,
  replacePage,
  switchTab,
  topPage,
  unsavedParts,
} from './navigation'
export { onBackPress, onHide, onLoad, onRenew, onReturn, onShow, onUnload, usePage } from './page'
export type { Page, Route } from './page'
export type { AnswerOf, PagePath, QueryOf } from './page-types'
export { closeLaunchScreen } from './launch-screen'
export {
  hideLoadingBox,
  showActionSheet,
  showLoadingBox,
  showModal,
  showSystemToast,
  hasSystemLayer,
  isAsking,
  takeLoadingBox,
} from './system'
export { setTabVisible } from './tab-bar'
