import { type Page, leavePage } from '@/shell'
import { confirm } from '../dialogs'
import { endSession, session } from './session'

let dialogOpen = false
/** One dialog at a time. Confirming it also leaves the page that asked, if it lies right below: what was entered there can still be kept. */
async function tellMissingRight(asker?: Page) {
  if (dialogOpen) return
  dialogOpen = true
  void session.renewRights()
  const answer = await confirm({ title: '', message: '暂无该项数据查看权限，请联系管理员', showCancel: false }).finally(
    () => (dialogOpen = false),
  )
  if (answer === 'confirm' && asker) await leavePage(asker)
}

const answeredByThePage = () => {}

/** Codes that mean more than a message to the user. */
export const errorHandlers = new Map<number, (asker?: Page) => unknown>([
  [1401, () => endSession('你的账号或密码已被修改，请重新登录')],
  [100401, tellMissingRight],
  [1402, answeredByThePage],
  [1403, answeredByThePage], // the mobile number has an account already
  [10001, answeredByThePage], // somebody else has changed the goods meanwhile
  [100086, answeredByThePage], // no more peers' details today
])
