import 'fake-indexeddb/auto'
import { vi } from 'vitest'
import { StorageTypes } from '@/configs/storage-keys'
import { storage } from '@/device/storage'
import { authService } from '@/services/auth'
import { useSandbox } from '@/utils/request/testing'
import { password } from '../../sandbox/constants/sign-in'
import { forgetStores } from './define'
import { connectSession } from './session'
import { useUserStore } from './user'

/** Fresh stores, as after a start of the app. The device keeps what it has. */
export function startAgain() {
  forgetStores()
  connectSession()
}

/** A fresh sandbox, an empty device and nobody signed in. */
export async function firstStart() {
  vi.spyOn(console, 'error').mockImplementation(() => {}) // the connection fails on purpose
  await Promise.all(Object.values(StorageTypes).map(storage.removeStorage))
  startAgain()
  return useSandbox()
}

export async function signIn(userName = 'boss') {
  const { data } = await authService.login({ userName, password })
  return useUserStore().refreshToken(data!.reToken)
}
