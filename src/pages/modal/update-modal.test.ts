import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import { startPages, openPage } from '@/components/testing'
import { switchTab } from '@/shell'
import { installPackage } from '@/utils/update/install'
import UpdateModal from './update-modal.vue'

vi.mock('@/utils/update/install', () => ({ installPackage: vi.fn() }))

const dialog = () => document.querySelector('[data-path="modal/update"]')
const text = () => dialog()?.textContent ?? ''
const button = (label: string) => [...dialog()!.querySelectorAll('button')].find((one) => one.textContent === label)

async function offer(query: object) {
  const blank = { render: () => h('p') }
  const shell = await startPages(
    { home: blank, mine: blank, 'pages/login/index': blank, 'modal/update': UpdateModal },
    { home: { tab: 0 }, mine: { tab: 1 }, 'modal/update': { transparent: true } },
  )
  await openPage('modal/update', {
    update: { version: '1.0.93-250110009', url: '/new.update', popupContent: '新增盘点进度&修复问题' },
    ...query,
  })
  return shell
}

test.each([
  [false, true],
  [true, false],
])('tells what is new; forced: %s, can be skipped: %s', async (forceUpdate, skippable) => {
  await offer({ forceUpdate })
  expect([...dialog()!.querySelectorAll('li')].map((row) => row.textContent)).toEqual(['新增盘点进度', '修复问题'])
  expect(!!button('跳过此版本，且不再提示')).toBe(skippable)
})

test('a download or an installation that fails can be tried again', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const answers = [new Response('', { status: 502 }), new Response('package'), new Response('package')]
  vi.spyOn(window, 'fetch').mockImplementation(async () => answers.shift()!)
  vi.mocked(installPackage).mockRejectedValueOnce(new Error('not signed'))
  await offer({ forceUpdate: true })
  button('立即更新')!.click()
  await vi.waitFor(() => expect(text()).toContain('下载失败'))
  button('重试')!.click()
  await vi.waitFor(() => expect(text()).toContain('安装失败'))
  button('重试')!.click()
  await vi.waitFor(() => expect(button('立即体验')).toBeTruthy())
})

test('no page opens over it but the sign-in page; once it has closed all do again', async () => {
  const shell = await offer({})
  const paths = () => shell.state.stack.map(({ route }) => route.path)
  await openPage('mine')
  await switchTab('mine')
  expect(paths()).toEqual(['home', 'modal/update'])
  await openPage('pages/login/index')
  expect(paths()).toEqual(['home', 'modal/update', 'pages/login/index'])
  await shell.back()
  shell.pressBack()
  await vi.waitFor(() => expect(paths()).toEqual(['home']))
  await openPage('mine')
  expect(paths()).toEqual(['mine'])
})
