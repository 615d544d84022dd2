import { names } from './names'

/** Events that pages of different areas share. What a page answers whoever opened it needs none: see `openForAnswer`. */
export const GlobalEvents = /* @__PURE__ */ names(
  'SHOW_TOAST',
  'HIDE_TOAST',
  'REFRESH_EVENT',
  'FOCUS_EVENT',
  // Asks the open web pages whose address contains `page` to update one element.
  'UPDATE_EVENT',
  // Reserved names: nobody sends or hears them.
  'CONFIRM_EVENT',
  'DRAWER_EVENT',
  'PICKER_PAGE_EVENT',
  'PAGE_FILTER_EVENT',
  'CUSTOMER_ADD_EVENT',
  'GOOD_ADD_EVENT',
  'CUSTOMER_TAG_ADD_EVENT',
  'CUSTOEMR_SOURCE_ADD_EVENT',
  'CUSTOMER_FOLLOW_ADD_EVENT',
  'GOOD_TAG_ADD_EVENT',
  'PRINT_INFO_EVENT',
  'EMPLOYEE_ADD_EVENT',
  'CONTINUE_INVENTORY',
  'GOBAL_BACK_TOP',
)
