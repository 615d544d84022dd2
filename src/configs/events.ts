import { names } from './names'

/** Events that pages of different areas share. A page that is opened for an answer has an event of its own. */
export const GlobalEvents = /* @__PURE__ */ names(
  'SHOW_TOAST',
  'HIDE_TOAST',
  'CONFIRM_EVENT',
  'DRAWER_EVENT',
  'PICKER_PAGE_EVENT',
  'REFRESH_EVENT',
  'FOCUS_EVENT',
  'PAGE_FILTER_EVENT',
  // Asks the open web pages whose address contains `page` to update one element.
  'UPDATE_EVENT',
  // A new record, for the picker that offered to add one.
  'CUSTOMER_ADD_EVENT',
  'GOOD_ADD_EVENT',
  'CUSTOMER_TAG_ADD_EVENT',
  'CUSTOEMR_SOURCE_ADD_EVENT',
  'CUSTOMER_FOLLOW_ADD_EVENT',
  'GOOD_TAG_ADD_EVENT',
  'PRINT_INFO_EVENT',
  // Not used yet.
  'EMPLOYEE_ADD_EVENT',
  'CONTINUE_INVENTORY',
  'GOBAL_BACK_TOP',
)
