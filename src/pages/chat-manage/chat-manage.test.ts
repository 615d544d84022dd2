/*
 * Tests the management of chat bans for members and whole shops, and the search in the member
 * list. The services are spied on with fixed answers, and `confirm` agrees unless a test says
 * otherwise. `open` mounts the page, waits for both lists and hands out `press`, through which the
 * first two tests work. The search test mounts the member list alone and drives its delay with
 * fake timers.
 */
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { mountInPage } from '@/components/testing'
import type { ChatMember } from '@/models/chat'
import UserList from '@/pages/chat/user-list.vue'
import { imService } from '@/services/im'
import { useUserStore } from '@/store/user'
import { phoneDayOf } from '@/utils/day'
import { confirm } from '@/utils/dialogs'
import ChatManage from './index.vue'

// Only `confirm` is replaced; the other dialogs keep their real code.
vi.mock('@/utils/dialogs', async (original) => ({ ...(await original<object>()), confirm: vi.fn() }))

const answer = <T>(data: T, code = 200) => ({ code, msg: '', data })
const member = (userCode: string, name: string): ChatMember => ({ userCode, name, portraitUri: '', status: true })

beforeEach(() => {
  vi.spyOn(console, 'error').mockReturnValue()
  useUserStore().userInfo.userName = '林婉清'
  vi.mocked(confirm).mockResolvedValue('confirm')
  vi.spyOn(imService, 'getChatUserList').mockImplementation(async () =>
    answer({ list: [member('u1', '梁思远'), member('u2', '沈知行')], count: 2 }),
  )
  vi.spyOn(imService, 'getForbidShopList').mockImplementation(async () =>
    answer({ list: [{ merchantname: '臻选', merchantcode: 'm1', status: true }] }),
  )
})
// The search test fakes timers, so they are set back here even if it fails halfway.
afterEach(() => {
  vi.restoreAllMocks()
  vi.useRealTimers()
})

async function open() {
  const view = mountInPage(ChatManage, { attrs: { style: 'height: 100vh' } })
  // The pattern needs the last member followed by the shop, so both lists have to be there before
  // a test goes on.
  await vi.waitFor(() => expect(view.text()).toMatch(/沈知行.*臻选/))
  // Takes the last button with that text. With two members in the list this is the row of 沈知行,
  // which is why the calls are expected for `u2`. Flushing afterwards lets the mocked answers
  // reach the page.
  const press = async (name: string) => {
    await view
      .findAll('button')
      .findLast((one) => one.text() === name)!
      .trigger('click')
    await flushPromises()
  }
  return { view, press }
}

test('a member is banned for whole days, which the row tells at once, and let free again', async () => {
  // The first ban is answered with code 500 and the following ones with 200, so the same input is
  // first refused and then accepted.
  const ban = vi.spyOn(imService, 'forbidUser').mockResolvedValueOnce(answer(null, 500)).mockResolvedValue(answer(null))
  const release = vi.spyOn(imService, 'unForbidUser').mockResolvedValue(answer(null))
  const { view, press } = await open()
  const give = async (days: string) => {
    await view.get('.vnx-confirm input').setValue(days)
    await press('确认')
  }
  await press('禁言用户')
  // Neither an empty field nor zero may reach the service; the dialog stays open with its hint, so
  // the next value can be typed straight away.
  for (const nothing of ['', '0']) {
    await give(nothing)
    expect(view.text()).toContain('请输入大于0的天数')
  }
  expect(ban).not.toHaveBeenCalled()
  await give('3')
  expect(view.text()).not.toContain('已禁言') // refused

  await press('禁言用户')
  await give('3')
  expect(ban).toHaveBeenLastCalledWith('u2', 3)
  expect(view.text()).toContain(`沈知行已禁言（${phoneDayOf(Date.now())} 00:00:00）\u00a0- 剩余3天操作人：林婉清`)

  await press('解除禁言')
  expect(release).toHaveBeenCalledWith('u2')
  expect(view.text()).not.toContain('已禁言')
})

test('a merchant is closed and opened again, each after a question', async () => {
  const close = vi.spyOn(imService, 'forbidShop').mockResolvedValue(answer(null))
  const reopen = vi.spyOn(imService, 'unForbidShop').mockResolvedValue(answer(null))
  const { press } = await open()
  // Holds for one question only. The second tap falls back to the agreement from `beforeEach` and
  // does close the shop.
  vi.mocked(confirm).mockResolvedValueOnce('cancel')
  await press('全店禁言')
  expect(close).not.toHaveBeenCalled()
  await press('全店禁言')
  expect(close).toHaveBeenCalledWith({ shopMerchantCode: 'm1' })
  await press('全店解禁')
  expect(vi.mocked(confirm).mock.lastCall![0].message).toBe('是否确认解禁该店铺？')
  expect(reopen).toHaveBeenCalledWith({ shopMerchantCode: 'm1' })
})

test('the members are searched once the user stops typing', async () => {
  const ask = vi.mocked(imService.getChatUserList)
  const view = mountInPage(UserList)
  await vi.waitFor(() => expect(view.text()).toContain('成员数量：2'))
  // Faked only once the first list is there, so that loading runs in real time.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const field = view.get('input')
  await field.setValue('梁')
  vi.advanceTimersByTime(700)
  await field.setValue('梁思')
  // The second input starts the wait again: 1400 ms after the first one only 700 have passed since
  // the last, and the single call is still the first load. With 100 more, 800 ms of silence are
  // reached and the search goes out.
  vi.advanceTimersByTime(700)
  expect(ask).toHaveBeenCalledTimes(1)
  vi.advanceTimersByTime(100)
  await flushPromises()
  // The first call is the load on mounting. A single further one shows that the half-typed 梁 was
  // never asked for.
  expect(
    ask.mock.calls
      .slice(1)
      .map(([{ keyWords, filterMobileNo, pageIndex }]) => ({ keyWords, filterMobileNo, pageIndex })),
  ).toEqual([{ keyWords: '梁思', filterMobileNo: true, pageIndex: 1 }])
})
