import { onBeforeUnmount } from 'vue'
import { alipay } from '@/device/alipay'
import { onShow } from '@/shell'
import { showToast } from '@/utils/toast'

interface Payment {
  over: () => void
}

const WAIT_FOR_REPORT = 1000
/** The running payment; the app has one at a time. */
let current: Payment | undefined

function end(payment: Payment) {
  if (current !== payment) return
  current = undefined
  payment.over()
}

/** Starts a payment for the web page. `over` says that it has ended; only the server knows its result. */
export function usePayment() {
  let mine: Payment | undefined

  // The payment app may not report its end, so coming back to this app counts as one.
  function comeBack() {
    const payment = mine
    if (payment && document.visibilityState === 'visible') setTimeout(() => end(payment), WAIT_FOR_REPORT)
  }
  onShow(comeBack)
  document.addEventListener('visibilitychange', comeBack)
  onBeforeUnmount(() => {
    document.removeEventListener('visibilitychange', comeBack)
    if (mine && current === mine) current = undefined
  })

  return async function pay(order: string, over: () => void) {
    if (current) return
    const payment = (current = mine = { over })
    try {
      await alipay.pay({ order })
    } catch (error) {
      // Only the code is shown, because the error may contain the order.
      if ((error as { code?: string }).code === 'UNIMPLEMENTED') showToast({ message: '当前设备不支持支付宝支付' })
    }
    end(payment)
  }
}
