import { type FormRule, VnxRegex } from '@/components/form/rules'
import { zoneOfMobile } from '@/models/mobile-zone'

export const WRONG_MOBILE = '请输入正确的手机号，支持中国及日本地区'

/** The rule for a mobile number, the same for getting a code and for sending the form. */
export const applicantMobileRule: FormRule[] = [
  {
    validate: (mobile) => !!zoneOfMobile(mobile) || VnxRegex.cnMobile.test(mobile) || VnxRegex.jpMobile.test(mobile),
    message: WRONG_MOBILE,
  },
]
export const invitationRule: FormRule[] = [
  { validate: (code) => /^[A-Za-z\d]{7}$/.test(code), message: '请输入正确的邀请码' },
]
