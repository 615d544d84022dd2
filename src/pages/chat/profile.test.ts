import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { mountInPage, page } from '@/components/testing'
import { type ChatUser, exceedCode } from '@/models/chat'
import { chatService } from '@/services/chat'
import { imService } from '@/services/im'
import { openPage, replacePage } from '@/shell'
import { useImStore } from '@/store/im'
import { useUserStore } from '@/store/user'
import { setClipboardData } from '@/utils/clipboard'
import Setting from './setting/index.vue'
import UserDetail from './user-detail.vue'
import UserInit from './user-init.vue'

vi.mock('@/shell', async (original) => ({
  ...(await original<typeof import('@/shell')>()),
  openPage: vi.fn(),
  replacePage: vi.fn(),
}))
vi.mock('@/utils/clipboard', () => ({ setClipboardData: vi.fn() }))

const answer = <T>(data: T, code = 200) => ({ code, msg: '', data })
const own: ChatUser = {
  userId: 'u1',
  userName: '林婉清',
  portraitUri: '/own.png',
  mobileNo: '13800000001',
  responsible: '箱包',
  wechatQrCodeUrl: '/code.png',
}
const peer: ChatUser = { ...own, userId: 'u2', userName: '梁思远', mobileNo: '13900000001' }

beforeEach(() => {
  vi.restoreAllMocks()
  vi.clearAllMocks()
  vi.spyOn(console, 'error').mockReturnValue()
  useUserStore().user.userId = 'u1'
})

/** The page as its user meets it. */
async function open(view: object, props = {}) {
  const mounted = mountInPage(view, { props })
  await flushPromises()
  const press = async (name: string) => {
    await mounted
      .findAll('button')
      .findLast((one) => one.text().includes(name))!
      .trigger('click')
    await flushPromises()
  }
  const upload = async (at: number, address: string) => {
    mounted.findAllComponents({ name: 'photo-upload' })[at]!.vm.$emit('uploaded', address)
    await flushPromises()
  }
  return { mounted, press, upload }
}

test.each([
  [
    'the private chat that it was needed for',
    { redirect: 'u2', image: '/bag.jpg?a=1&b=2' },
    () => expect(openPage).toHaveBeenCalledWith('pages/chat/single-chat', { targetId: 'u2', url: '/bag.jpg?a=1&b=2' }),
  ],
  ['the notice', {}, () => expect(replacePage).toHaveBeenCalledWith(page, 'pages/chat/notice-preview')],
])('a new member needs a picture of his own, and goes on to %s', async (_, query, wentOn) => {
  vi.spyOn(chatService, 'getUserInfo').mockResolvedValue(answer(null as never))
  const save = vi.spyOn(chatService, 'modifyUser').mockResolvedValue(answer(null))
  const { mounted, press, upload } = await open(UserInit, query)
  await press('完成')
  expect(mounted.text()).toMatch(/请输入群昵称.*请输入负责内容.*请输入正确的手机号/)

  const fields = mounted.findAll('input')
  for (const [at, text] of ['林婉清', '箱包', '13800000001'].entries()) await fields[at]!.setValue(text)
  await press('完成')
  expect(mounted.text()).toContain('请更换为一个非默认头像')
  expect(save).not.toHaveBeenCalled()

  await upload(0, '/own.png')
  await press('完成')
  expect(save).toHaveBeenCalledWith({
    userId: 'u1',
    portraitUrl: '/own.png',
    wechatQrCodeUrl: '',
    userName: '林婉清',
    responsible: '箱包',
    mobileNo: '13800000001',
    updateStatus: true,
  })
  expect(useImStore().channelUsers.u1).toMatchObject({ portraitUri: '/own.png', mobileNo: '13800000001' })
  wentOn()
})

test('nothing of a profile that has not loaded can be changed', async () => {
  vi.spyOn(imService, 'getChatUserList').mockResolvedValue(answer({ list: [], count: 0 }))
  vi.spyOn(chatService, 'getUserInfo').mockRejectedValueOnce(new Error('offline')).mockResolvedValue(answer(own))
  const { mounted, press } = await open(Setting)
  expect(mounted.findAllComponents({ name: 'photo-upload' })).toHaveLength(0)
  await press('重新加载')
  expect(mounted.text()).toContain('林婉清')
})

test('a change sends the whole profile, and shows once the server has taken it', async () => {
  vi.spyOn(imService, 'getChatUserList').mockResolvedValue(answer({ list: [], count: 0 }))
  vi.spyOn(chatService, 'getUserInfo').mockResolvedValue(answer(own))
  const save = vi.spyOn(chatService, 'modifyUser').mockResolvedValue(answer(null, 500))
  const { mounted, press, upload } = await open(Setting)
  const whole = {
    userId: 'u1',
    portraitUrl: '/own.png',
    wechatQrCodeUrl: '/code.png',
    userName: '林婉清',
    responsible: '箱包',
    mobileNo: '13800000001',
  }

  await upload(0, '/new.png')
  expect(save).toHaveBeenLastCalledWith({ ...whole, portraitUrl: '/new.png' })
  expect(mounted.html()).not.toContain('/new.png')

  await press('13800000001')
  const field = () => mounted.get<HTMLInputElement>('.vnx-confirm input')
  for (const [typed, message] of [
    ['', '手机号不可为空'],
    ['138', '请输入正确的手机号'],
  ]) {
    await field().setValue(typed)
    await press('确认')
    await vi.waitFor(() => expect(mounted.text()).toContain(message))
  }
  expect(save).toHaveBeenCalledTimes(1)
  await field().setValue('13700000007')
  await press('确认')
  expect(field().element.value).toBe('13700000007') // refused: what was typed is still there
  save.mockResolvedValue(answer(null))
  await press('确认')
  expect(save).toHaveBeenLastCalledWith({ ...whole, mobileNo: '13700000007' })
  expect(mounted.text()).toContain('13700000007')
  expect(useImStore().userDetail.mobileNo).toBe('13700000007')
})

test("a peer can be reached, until the day's details are used up", async () => {
  const look = vi.spyOn(chatService, 'getUserInfo').mockResolvedValue(answer(peer))
  vi.spyOn(imService, 'getMerchantInfo').mockResolvedValue(
    answer({ merchantName: '臻选', durationMonths: 0, shopList: [{ address: '天河路 208 号' }] }),
  )
  const others = vi.spyOn(imService, 'getMemberFromMerchant').mockResolvedValue(
    answer([
      { ...peer, userId: 'u3', userName: '何苗' },
      { ...peer, userId: 'u4', userName: '新人', mobileNo: '' },
    ]),
  )
  const seen = await open(UserDetail, { id: 'u2' })
  expect(seen.mounted.text()).toMatch(/发起私聊.*微信二维码.*相伴经营1个月.*地址1天河路.*何苗/)
  expect(seen.mounted.text()).not.toContain('新人')
  await seen.mounted.get('.mobile').trigger('click')
  expect(setClipboardData).toHaveBeenCalledWith('13900000001')
  seen.mounted.unmount()

  others.mockClear()
  look.mockResolvedValue(answer(peer, exceedCode))
  const { mounted } = await open(UserDetail, { id: 'u2' })
  expect(mounted.text()).toMatch(/已到达上限.*\*{11}.*臻选/)
  expect(mounted.text()).not.toMatch(/13900000001|二维码/)
  expect(others).not.toHaveBeenCalled()
})

test.each([
  ['oneself', { id: 'u1' }],
  ['whom one is talking to', { id: 'u2', chatHidden: true }],
])('no private chat with %s', async (_, query) => {
  vi.spyOn(chatService, 'getUserInfo').mockResolvedValue(answer(peer))
  vi.spyOn(imService, 'getMerchantInfo').mockRejectedValue(new Error('offline'))
  vi.spyOn(imService, 'getMemberFromMerchant').mockRejectedValue(new Error('offline'))
  const { mounted } = await open(UserDetail, query)
  expect(mounted.text()).toContain('梁思远')
  expect(mounted.text()).not.toMatch(/发起私聊|商户/)
})
