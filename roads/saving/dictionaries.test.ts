import type { Page } from 'playwright-core'
import { seededWorld } from '../../sandbox/seed/world'
import { row } from '../hands'
import { pageOnTop } from '../phone'
import { type Change, keepsBoth, makesOnce } from './saving'

const { entries } = seededWorld().merchants[0]!
/** The operations that change and add an entry, for each small dictionary. */
const dictionaries = [
  ['good/accessory/edit', 'accessories', 'SaveProductAccessoryInfo', 'AddProductAccessoryInfo'],
  ['good/other-cost/type/edit', 'costTypes', 'SaveOtherCostTypeInfo', 'AddOtherCostTypeInfo'],
  ['customer/label/edit', 'customerTags', 'SaveTaginfo', 'AddTaginfo'],
  ['customer/source/edit', 'customerSources', 'SaveSourceinfo', 'AddSourceinfo'],
  ['customer/follow-type/edit', 'followTypes', 'SaveFollowTypeinfo', 'AddFollowTypeinfo'],
  ['authenticate/organization/edit', 'appraisalOrganizations', 'UpdAppraisalOrganization', 'AddAppraisalOrganization'],
  ['authenticate/channel/edit', 'purchasingChannels', 'SavePurchasingChannels', 'AddPurchasingChannels'],
  ['curing/more/organization-add', 'maintainOrganizations', 'UpdMaintainOrganization', 'AddMaintainOrganization'],
  ['curing/more/project-add', 'maintainProjects', 'UpdMaintainProject', 'AddMaintainProject'],
] as const

const isUsed = (phone: Page) => pageOnTop(phone, '').getByRole('switch')
/** The last entry of each dictionary was stopped. */
const usedAgain: Change = {
  make: (phone) => isUsed(phone).tap(),
  shown: (phone) => isUsed(phone).and(phone.getByRole('switch', { checked: true })),
}
keepsBoth(
  dictionaries.map(([page, kind, operation]) => ({
    operation,
    page,
    query: { id: entries[kind].at(-1)!.id },
    given: { detail: entries[kind].at(-1) },
    one: ['名称', '旧的'],
    other: usedAgain,
    changes: ['status: 1'],
  })),
)

makesOnce(
  [...dictionaries, ['settlement-account/account-type/edit', '', '', 'AddAccountTypeInfo'] as const].map(
    ([page, , , operation]) => ({
      operation,
      page,
      button: page.startsWith('curing') ? '确认新增' : '保存',
      fill: (phone) => row(phone, '名称', page).getByRole('textbox').fill('旧的'),
    }),
  ),
)
