import { vi } from 'vitest'
import type { ConfirmOptions } from '@/utils/dialogs'
import type { ApiResponse, RequestOptions } from '@/utils/request/types'

/**
 * A phone whose forms are the client's own, without their pages. Tests say what the servers answer and what the user does.
 * Tests that import forms import it before them.
 */
const phone = vi.hoisted(() => {
  vi.stubGlobal('window', {})
  vi.stubGlobal('Image', class {})
  vi.stubGlobal('navigator', { onLine: true })
  return {
    /** The page on top, on which the user fills in a form. */
    page: { id: 0, route: {}, query: {} },
    request: (_: RequestOptions): Promise<ApiResponse> => Promise.reject(new Error('No server')),
    answer: (_: ConfirmOptions): 'confirm' | 'cancel' => 'cancel',
    /** What the user was told last. */
    message: '',
    /** What he makes of a message that comes while he does something else. */
    hears(_: string) {},
    stored: new Map<string, string>(),
  }
})
export { phone }

vi.mock('@/shell', () => ({
  topPage: () => phone.page,
  openPages: () => [phone.page],
  usePage: () => phone.page,
  bus: { on() {}, emit() {} },
}))
vi.mock('@/store/user', () => ({
  useUserStore: () => ({ hasPermission: () => true, userInfo: { userId: '1', userName: '甲老板' } }),
}))
vi.mock('@/hooks/save', () => ({ useSave: () => ({}) }))
vi.mock('@/utils/toast', () => ({
  showToast({ message }: { message: string }) {
    phone.message = message
    phone.hears(message)
  },
  hideToast() {},
}))
vi.mock('@/utils/dialogs', () => ({
  confirm: async (question: ConfirmOptions) => phone.answer(question),
  async showTipConfirm() {},
}))
vi.mock('@/utils/request/request', () => {
  const load = <Loading>(work: () => Loading) => work()
  return {
    request: (options: RequestOptions) => phone.request(options),
    ifAllowed: load,
    quietly: load,
    unlessLost: load,
    inSteps: () => load,
  }
})
vi.mock('@/device/storage', () => {
  const read = (key: string): unknown => JSON.parse(phone.stored.get(key) ?? 'null') ?? undefined
  async function updateStorage(key: string, change: (stored: unknown) => unknown) {
    phone.stored.set(key, JSON.stringify(change(read(key))))
  }
  return { storage: { getStorage: async (key: string) => read(key), updateStorage } }
})
