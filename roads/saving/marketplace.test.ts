import type { Page } from 'playwright-core'
import { seededWorld } from '../../sandbox/seed/world'
import { row, tapAt } from '../hands'
import { keepsBoth } from './saving'

const { b2b, goods } = seededWorld().merchants[0]!
const [linkman] = b2b.linkmen
const shared = goods.filter(({ isB2BSync }) => isB2BSync === 1)
const editor = 'B2B/options/edit'
const uploads = (phone: Page) => row(phone, '开启VornexB2B上传')
const uploadsNew = (phone: Page) => row(phone, '入库默认开启上传开关')

keepsBoth([
  {
    operation: 'SaveLinkmanInfo',
    page: editor,
    query: { id: linkman!.id },
    button: '确认修改',
    one: ['名称', '方晴'],
    other: ['微信号', 'fang-qing'],
  },
  {
    operation: 'SaveSyncStatus',
    page: 'B2B/options/options',
    loaded: '联系人管理',
    // Changing the default for new goods must not reopen a shop that has closed its uploads meanwhile.
    one: {
      async make(phone) {
        await uploads(phone).getByRole('switch').tap()
        await tapAt(phone, 'modal/confirm', '确认关闭')
      },
      shown: (phone) => uploads(phone).getByRole('switch', { checked: false }),
    },
    other: { make: (phone) => uploadsNew(phone).getByRole('switch').tap(), shown: uploads },
    changes: [...shared.map(() => 'isB2BSync: 0'), 'syncInformation: 2', 'defaultUpload: 2'],
  },
])
