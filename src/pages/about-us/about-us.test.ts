import { expect, test } from 'vitest'
import { mountInPage } from '@/components/testing'
import { VnxEnv, setCurrentEnv } from '@/configs'
import { forgetStores } from '@/store/define'
import { useUserStore } from '@/store/user'
import AboutUs from './about-us.vue'

const rowsFor = (env: VnxEnv, userLogin: string) => {
  setCurrentEnv(env)
  forgetStores()
  const user = useUserStore()
  user.userInfo = { ...user.userInfo, userLogin }
  return Object.fromEntries(
    mountInPage(AboutUs)
      .findAll('.vnx-ceil')
      .map((row) => [row.get('.title').text(), row.attributes('role')]),
  )
}

test('only testers get to the test packages; without a debug login nobody sees the error log', () => {
  expect(rowsFor(VnxEnv.production, '13800000001')).toMatchObject({ 版本号: undefined, 用户协议: 'button' })
  expect(rowsFor(VnxEnv.test, '13800000001')).toMatchObject({ 版本号: 'button' })
  expect(rowsFor(VnxEnv.test, '')).not.toHaveProperty('错误日志')
})
