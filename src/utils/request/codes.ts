import { type Page, leavePage } from '@/shell'
import { confirm } from '../dialogs'
import { noteMessage } from '../told'
import { endSession, session } from './session'
import type { ApiResponse } from './types'

let dialogOpen = false
/**
 * Says that a right is missing, in one dialog at a time. Then the page that has asked closes as if by the back key, so
 * that it can still offer to keep what was entered.
 */
export async function tellMissingRight(requestingPage?: Page) {
  noteMessage()
  if (dialogOpen) return
  dialogOpen = true
  void session.renewRights()
  const answer = await confirm({ title: '', message: '暂无该项数据查看权限，请联系管理员', showCancel: false }).finally(
    () => (dialogOpen = false),
  )
  if (answer === 'confirm' && requestingPage) await leavePage(requestingPage)
}

const answeredByThePage = () => {}
export const MISSING_RIGHT = 100401

/** The server's codes that need something else than a message to the user. */
export const errorHandlers = new Map<number, (requestingPage?: Page) => unknown>([
  [1401, () => endSession('你的账号或密码已被修改，请重新登录')],
  [MISSING_RIGHT, tellMissingRight],
  [1402, answeredByThePage],
  [1403, answeredByThePage], // the mobile number has an account already
  [10001, answeredByThePage], // somebody else has changed the goods meanwhile
  [100086, answeredByThePage], // the user has seen as many profiles as he may see in a day
])

/** Whether the server says that a record was deleted or withdrawn, or that the user may no longer see it. */
export const isGone = ({ code, msg }: ApiResponse<unknown>) =>
  code !== 200 && (code === MISSING_RIGHT || /删除|不存在|下架/.test(msg))
