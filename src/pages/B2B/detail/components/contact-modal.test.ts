/*
 * Opens the contact dialog with three contacts: one with a phone number and a chat name, one with
 * an empty number and a code, one with a name alone. It checks what is shown, what is copied, and
 * that the code opens on a page of its own.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { startPages, openPage } from '@/components/testing'
import { setClipboardData } from '@/utils/clipboard'
import ContactModal from './contact-modal.vue'
import QrcodeModal from './contact-qrcode-modal.vue'

vi.mock('@/utils/clipboard', () => ({ setClipboardData: vi.fn() }))

const CODE = 'pages/B2B/detail/components/contact-qrcode-modal'
/**
 * Has a query and a Chinese character, so the comparison at the end fails if the address is
 * altered on its way between the pages.
 */
const code = 'https://codes.example/1.png?size=2&name=许'

test('a tap copies what a contact has, whatever the server calls it, and nothing where there is nothing', async () => {
  await startPages({ home: { render: () => null }, contacts: ContactModal, [CODE]: QrcodeModal })
  await openPage('contacts', {
    contact: [
      { name: '许曼', duty: '负责箱包', tel: '139', weChant: 'bags' },
      { name: '邓越', tel: '', orCode: code },
      { name: '罗安' },
    ],
  })
  const dialog = await vi.waitUntil(() => document.querySelector('[data-path=contacts] [role=dialog]'))
  expect(dialog.textContent.replace(/\s/g, '')).toMatch(/许曼负责箱包139bags邓越暂无查看二维码罗安$/)

  const buttons = [...dialog.querySelectorAll<HTMLElement>('article button')]
  // The third button is that of the empty number: three clicks, but two copies.
  for (const button of buttons.slice(0, 3)) button.click()
  expect(vi.mocked(setClipboardData).mock.calls).toEqual([['139'], ['bags']])

  buttons[3]!.click()
  await flushPromises()
  await vi.waitFor(() =>
    expect(document.querySelector<HTMLImageElement>(`[data-path="${CODE}"] img`)!.getAttribute('src')).toBe(code),
  )
})
