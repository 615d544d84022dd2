import { ref } from 'vue'
import type { MobileZone } from '@/models/mobile-zone'
import { commonService } from '@/services/common'
import { showToast } from '@/utils/toast'

/** The purposes of a code, as the server numbers them. */
export const SmsPurpose = { signIn: 1, newMobile: 2, registration: 5 } as const

/** Requests SMS codes, one at a time. `send` calls `start` after a success, and answers the server's code. */
export function useSmsCode(type: (typeof SmsPurpose)[keyof typeof SmsPurpose]) {
  const sending = ref(false)
  async function send(mobile: string, { area }: MobileZone, start: () => void) {
    if (sending.value) return
    sending.value = true
    try {
      const { code } = await commonService.getSMSCode({ mobile, areaCode: area, type })
      if (code === 200) {
        start()
        showToast({ message: '验证码已发送' })
      }
      return code
    } catch (error) {
      console.error(error)
    } finally {
      sending.value = false
    }
  }
  return { sending, send }
}
