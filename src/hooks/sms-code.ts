import { ref } from 'vue'
import type { MobileZone } from '@/models/mobile-zone'
import { commonService } from '@/services/common'
import { oneAtATime } from '@/utils/one-at-a-time'
import { showToast } from '@/utils/toast'

/** The purposes of a code, as the server numbers them. */
export const SmsPurpose = { signIn: 1, newMobile: 2, registration: 5 } as const

/** Requests SMS codes, one at a time. `send` calls `start` after a success, and answers the server's code. */
export function useSmsCode(type: (typeof SmsPurpose)[keyof typeof SmsPurpose]) {
  const sending = ref(false)
  const send = oneAtATime(async (mobile: string, { area }: MobileZone, start: () => void) => {
    const { code } = await commonService.getSMSCode({ mobile, areaCode: area, type })
    if (code === 200) {
      start()
      showToast({ message: '验证码已发送' })
    }
    return code
  }, sending)
  return { sending, send }
}
