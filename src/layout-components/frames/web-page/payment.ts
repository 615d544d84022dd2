import { onBeforeUnmount } from 'vue'
import { alipay } from '@/device/alipay'
import { onShow } from '@/shell'
import { showToast } from '@/utils/toast'

interface Payment {
  over: () => void
}

const WAIT_FOR_REPORT = 1000
/** One at a time in the whole app. */
let current: Payment | undefined

function end(payment: Payment) {
  if (current !== payment) return
  current = undefined
  payment.over()
}

/** Pays for the page. `over` tells that the payment has ended, however: only the server knows its result. */
export function usePayment() {
  let mine: Payment | undefined

  // Who comes back from the payment app may bring no report.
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
      // The rest of the error may hold the order.
      if ((error as { code?: string }).code === 'UNIMPLEMENTED') showToast({ message: '当前设备不支持支付宝支付' })
    }
    end(payment)
  }
}
