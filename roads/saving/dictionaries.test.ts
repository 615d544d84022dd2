import type { Page } from 'playwright-core'
import { seededWorld } from '../../sandbox/seed/world'
import { pageOnTop } from '../phone'
import { type Change, keepsBoth } from './saving'

const { entries } = seededWorld().merchants[0]!
/** The operation that changes an entry, for each small dictionary. */
const dictionaries = [
  ['good/accessory/edit', 'accessories', 'SaveProductAccessoryInfo'],
  ['good/other-cost/type/edit', 'costTypes', 'SaveOtherCostTypeInfo'],
  ['customer/label/edit', 'customerTags', 'SaveTaginfo'],
  ['customer/source/edit', 'customerSources', 'SaveSourceinfo'],
  ['customer/follow-type/edit', 'followTypes', 'SaveFollowTypeinfo'],
  ['authenticate/organization/edit', 'appraisalOrganizations', 'UpdAppraisalOrganization'],
  ['authenticate/channel/edit', 'purchasingChannels', 'SavePurchasingChannels'],
  ['curing/more/organization-add', 'maintainOrganizations', 'UpdMaintainOrganization'],
  ['curing/more/project-add', 'maintainProjects', 'UpdMaintainProject'],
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
