import { isFrozen } from '@/models/in-use'
import { password, smsCode } from '../constants/sign-in.ts'
import { refuse, type Context } from '../store/context.ts'
import { newMerchant } from '../store/new-merchant.ts'
import { holderOf, startSession } from '../store/tokens.ts'
import type { World } from '../store/world.ts'
import type { Anybody, OpenOperations } from './operations.ts'

/** The purposes of a code, as the client numbers them. */
const purposes = { signIn: 1, newMobile: 2, registration: 5 } as const

/** Checks a code and deletes it: it is valid once, for one number and one purpose. */
export function useCode(world: World, purpose: keyof typeof purposes, mobile: string, code: string) {
  const key = `${purposes[purpose]} ${mobile}`
  if (!code || world.smsCodes.get(key) !== code) refuse('验证码错误或已失效')
  world.smsCodes.delete(key)
}

function signIn(world: World, found: ReturnType<World['findUser']>) {
  if (!found) refuse('账号或密码错误')
  if (isFrozen(found.user)) refuse('账号已被冻结，请联系管理员')
  return startSession({ world, token: '', ...found } satisfies Context)
}

export const open: OpenOperations & Record<'/api/Login/GetToken', unknown> = {
  '/api/Login/Login': ({ userName, password }, { world }) =>
    signIn(
      world,
      world.findUser((user) => user.userLogin === userName && user.password === password),
    ),

  '/api/Login/MobileLogin': ({ mobile, verificationCode }, { world }) => {
    useCode(world, 'signIn', mobile, verificationCode)
    return signIn(
      world,
      world.findUser((user) => user.mobile === mobile),
    )
  },

  '/api/Login/GetToken': ({ reToken = '' }: { reToken?: string }, { world }: Anybody) =>
    startSession(holderOf(world, reToken, 'refresh')),

  '/api/Open/SendMsg': ({ mobile, type }, { world }) => {
    const known = world.findUser((user) => user.mobile === mobile)
    if (type === purposes.signIn && !known) refuse('该手机号未绑定账号')
    if (type === purposes.registration && known) refuse('此手机号已绑定账号', 1403)
    if (type === purposes.newMobile && known) refuse('此手机号已被其他账号使用')
    world.smsCodes.set(`${type} ${mobile}`, smsCode)
  },

  '/api/ShopSettled/AddRecruitmentInfo': ({ mobile, verificationCode, ...shop }, { world }) => {
    if (!shop.shopName || !shop.address) refuse('请填写店铺名称和地址')
    useCode(world, 'registration', mobile, verificationCode)
    newMerchant(world, shop.shopName, [{ ...shop, mobile }], {
      userName: shop.shopName,
      userLogin: mobile,
      mobile,
      password,
    })
  },

  // Nothing to store: somebody would call the applicant.
  '/api/ShopSettled/AddApplicationInfo': ({ shopname, userName, mobile }) => {
    if (!shopname || !userName || !mobile) refuse('请填写商家名称、姓名和手机号')
  },
}
