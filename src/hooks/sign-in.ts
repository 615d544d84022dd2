import { computed, reactive, ref, watch } from 'vue'
import { appConfig } from '@/configs'
import { StorageTypes } from '@/configs/storage-keys'
import { restartApp } from '@/device/app'
import { storage } from '@/device/storage'
import { mobileZones } from '@/models/mobile-zone'
import type { UserSession } from '@/models/user'
import { authService } from '@/services/auth'
import { openForAnswer, relaunch } from '@/shell'
import { useImStore } from '@/store/im'
import { loadSharedData } from '@/store/shared-data'
import { useUserStore } from '@/store/user'
import { bare } from '@/utils/plain-number'
import { session } from '@/utils/request/session'
import { showToast } from '@/utils/toast'
import { SmsPurpose, useSmsCode } from './sms-code'

export const BY_PASSWORD = 1
export const BY_CODE = 2
export const signInWays = [
  { id: BY_PASSWORD, name: '密码登录' },
  { id: BY_CODE, name: '验证码登录' },
]

/**
 * What the former user has begun may still wait for an answer, and would then go on in the name of the next one, whose
 * session therefore begins with a new start of the app. Answers false if the phone can't keep the session until then.
 */
async function startAnew() {
  const store = useUserStore()
  const session = store.user
  store.setUser({ ...session, token: '' }) // until then nothing is sent in his name
  const kept = await storage.getStorage<UserSession>(StorageTypes.VNX_USER_INFO).catch(console.error)
  const isKept = kept?.token === session.token
  if (isKept) restartApp()
  else store.setUser(session)
  return isKept
}

/** Signs the user in, by password or code. */
export function useSignIn() {
  const form = reactive({
    loginType: BY_CODE,
    mobileZone: 1,
    userName: '',
    password: '',
    mobile: '',
    verificationCode: '',
    isChecked: false,
  })
  const running = ref(false)
  /** How many sign-ins have begun or were given up. */
  let runs = 0
  // On a bad line the phone may change hands before the answer comes. Who types his own login must not get that session.
  watch(
    () => [bare(form.userName), form.mobile].join(), // a keyboard may still add a blank
    () => {
      if (!running.value) return
      runs++
      running.value = false
      session.end()
    },
    { flush: 'sync' },
  )
  const complete = computed(() =>
    form.loginType === BY_PASSWORD ? !!form.userName && !!form.password : !!form.mobile && !!form.verificationCode,
  )

  const requestLogin = () =>
    form.loginType === BY_PASSWORD
      ? authService.login({ userName: bare(form.userName), password: form.password })
      : authService.smsLogin({ mobile: form.mobile, verificationCode: form.verificationCode })

  /**
   * The entries that the server has accepted last, with the token that begins their session; empty once it has begun.
   * After a lost answer the user goes on from there, because an SMS code can be used only once.
   */
  let accepted = { entries: '', reToken: '' }

  /** Answers whether the entries have brought a session. */
  async function beginSession() {
    const entries = JSON.stringify(form)
    if (accepted.entries !== entries) {
      const { code, data } = await requestLogin()
      if (code !== 200 || !data?.reToken) return false
      accepted = { entries, reToken: data.reToken }
    }
    if (!accepted.reToken) return true // only the shared data was missing
    const { code } = await useUserStore().refreshToken(accepted.reToken)
    if (code !== 0) accepted = { entries: code === 200 ? entries : '', reToken: '' }
    return code === 200
  }

  async function enter() {
    // Without the shared data the home page would be empty, so the sign-in fails. The session is kept for the next
    // start of the app.
    if (!(await beginSession())) return
    if (useUserStore().followsSomebody() && (await startAnew())) return
    const number = session.number()
    const answers = await loadSharedData()
    if (number !== session.number()) return
    // The request layer reports failures, but not empty answers.
    if (answers.some((answer) => !answer)) showToast({ message: '已登录，但数据未能加载，请重试' })
    if (answers.some((answer) => answer?.code !== 200)) return
    if (await relaunch(appConfig.initialPage)) void useImStore().init()
  }

  async function signIn() {
    if (!complete.value || running.value) return
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur() // closes the keyboard
    form.isChecked ||= !!(await openForAnswer('pages/modal/login-agree-modal'))
    if (!form.isChecked) return
    running.value = true
    const run = ++runs
    try {
      await enter()
    } catch (error) {
      console.error(error)
    } finally {
      if (run === runs) running.value = false
    }
  }

  const sms = useSmsCode(SmsPurpose.signIn)
  function getCode(start: () => void) {
    const zone = mobileZones.find(({ id }) => id === form.mobileZone)
    if (!zone) return
    if (zone.numbers.test(form.mobile)) void sms.send(form.mobile, zone, start)
    else showToast({ message: '请输入正确的手机号' })
  }

  return { form, running, complete, signIn, getCode, mayGetCode: computed(() => !!form.mobile && !sms.sending.value) }
}
