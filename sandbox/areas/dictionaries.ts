/*
 * Builds the list, detail, add, save and remove operations for the merchant's simple dictionaries,
 * such as tags or cost types. One function makes them from a description with the paths, the right
 * and the client's key names, and the results are joined into one table. Requests are translated
 * from the client's keys to the stored ones and answers back again. Changes check the right before
 * they reach the store; reading does not check it.
 */
import type { PermissionCode } from '@/models/rights'
import { type Context, refuse } from '../store/context.ts'
import { type EntryKind, type Entry, removeEntry, saveEntry } from '../store/entries.ts'
import { need } from '../store/rights.ts'
import { type OtherOperations, type Paging, joined, paged } from './operations.ts'

interface Shape {
  /**
   * Selects the list in merchant.entries that the operations read and change.
   */
  name: EntryKind
  /** The right that is needed for changes. */
  right?: PermissionCode
  /** The paths of the operations. */
  list: string
  /**
   * Without this path no detail operation is made, as for costTypes and maintainProjects.
   */
  detail?: string
  /**
   * Answers with the bare id of the new entry, or with { id } if answersRecord is set.
   */
  add: string
  save: string
  remove: string
  /** The server's keys for name and status, and the key of the searched words. */
  keys?: [name: string, status: string]
  /**
   * Falls back to the key for the name, so customerTags is searched by customerTagName.
   */
  words?: string
  /** A new entry is answered as a record instead of its id. */
  answersRecord?: boolean
}

/**
 * The default of words reads nameKey, so keys has to be taken apart before words. A dictionary
 * that gives no keys uses name and status unchanged.
 */
function dictionary({
  name,
  right = 'sysconfig_set',
  list,
  detail,
  add,
  save,
  remove,
  keys: [nameKey, statusKey] = ['name', 'status'],
  words = nameKey,
  answersRecord,
}: Shape): OtherOperations {
  // The inverse of read for name and status: for followTypes, a stored name goes out as
  // followTypeName and comes back in under the same key.
  const out = ({ id, name, status, account }: Entry) => ({ id, [nameKey]: name, [statusKey]: status, account })
  // The account becomes a key only if the body has one, so saveEntry does not receive an undefined
  // account. Name and status are passed even if they are missing. An id in the body is not taken
  // over here; save adds it itself.
  const read = (body: Record<string, unknown>): Partial<Entry> => ({
    name: body[nameKey] as string,
    status: body[statusKey] as Entry['status'],
    ...(body.account !== undefined && { account: body.account as string }),
  })
  return {
    [list]: (query: Paging & Record<string, unknown>, { merchant }) => {
      // An empty or absent status lets every status through, and absent search words become empty
      // text, which each name contains. The search distinguishes upper and lower case.
      const found = merchant.entries[name].filter(
        (entry) =>
          (!query[statusKey] || entry.status === query[statusKey]) && entry.name.includes(String(query[words] ?? '')),
      )
      return paged(found.map(out), query)
    },
    ...(detail && {
      // An unknown id is refused, so out is called with an existing entry.
      [detail]: ({ id }: { id: string }, { merchant }) =>
        out(merchant.entries[name].find((entry) => entry.id === id) ?? refuse('该记录已被删除')),
    }),
    [add](body: Record<string, unknown>, context: Context) {
      need(context, right)
      const { world, merchant } = context
      // The body is read without its id, so a client cannot choose the id or aim an addition at an
      // existing entry.
      const { id } = saveEntry(world, merchant, name, read(body))
      return answersRecord ? { id } : id
    },
    [save](body: Record<string, unknown>, context: Context) {
      need(context, right)
      // The id tells saveEntry which entry is meant. It is turned into text because the body is
      // untyped and may hold a number.
      saveEntry(context.world, context.merchant, name, { ...read(body), id: String(body.id) })
    },
    [remove]({ id }: { id: string }, context: Context) {
      need(context, right)
      removeEntry(context.merchant, name, id)
    },
  }
}

/**
 * A new dictionary needs one more description here, with paths that no other one uses. Give it a
 * right if changes should need something other than sysconfig_set.
 */
export const operations = joined(
  dictionary({
    name: 'accessories',
    list: '/api/ProductAccessory/GetProductAccessoryList',
    detail: '/api/ProductAccessory/GetProductAccessoryDetails',
    add: '/api/ProductAccessory/AddProductAccessoryInfo',
    save: '/api/ProductAccessory/SaveProductAccessoryInfo',
    remove: '/api/ProductAccessory/DelProductAccessoryById',
  }),
  dictionary({
    name: 'costTypes',
    right: 'products_manage_costprice',
    answersRecord: true,
    words: 'keyWords',
    list: '/api/OtherCostType/GetOtherCostTypeList',
    add: '/api/OtherCostType/AddOtherCostTypeInfo',
    save: '/api/OtherCostType/SaveOtherCostTypeInfo',
    remove: '/api/OtherCostType/DelOtherCostTypeInfo',
  }),
  dictionary({
    name: 'customerTags',
    keys: ['customerTagName', 'customerTagStatus'],
    list: '/api/CustomerTag/GetTagList',
    detail: '/api/CustomerTag/GetTagnfoDetails',
    add: '/api/CustomerTag/AddTaginfo',
    save: '/api/CustomerTag/SaveTaginfo',
    remove: '/api/CustomerTag/DelTaginfoById',
  }),
  dictionary({
    name: 'customerSources',
    keys: ['customerSourceName', 'customerSourceStatus'],
    list: '/api/CustomerSource/GetSourceList',
    detail: '/api/CustomerSource/GetSourceDetails',
    add: '/api/CustomerSource/AddSourceinfo',
    save: '/api/CustomerSource/SaveSourceinfo',
    remove: '/api/CustomerSource/DelSourceinfoById',
  }),
  dictionary({
    name: 'followTypes',
    keys: ['followTypeName', 'followStatus'],
    list: '/api/CustomerFollowType/GetFollowTypeList',
    detail: '/api/CustomerFollowType/GetFollowTypeinfoDetails',
    add: '/api/CustomerFollowType/AddFollowTypeinfo',
    save: '/api/CustomerFollowType/SaveFollowTypeinfo',
    remove: '/api/CustomerFollowType/DelFollowTypeById',
  }),
  dictionary({
    name: 'appraisalOrganizations',
    words: 'keyWords',
    list: '/Api/AppraisalOrganization/GetAppraisalOrganizations',
    detail: '/Api/AppraisalOrganization/GetAppraisalOrganizationInfo',
    add: '/Api/AppraisalOrganization/AddAppraisalOrganization',
    save: '/Api/AppraisalOrganization/UpdAppraisalOrganization',
    remove: '/Api/AppraisalOrganization/DelAppraisalOrganization',
  }),
  dictionary({
    name: 'purchasingChannels',
    right: 'products_identify_manage', // appraisers add them while they enter a customer's item
    words: 'keyWords',
    list: '/api/PurchasingChannels/GetPurchasingChannelsList',
    detail: '/api/PurchasingChannels/GetPurchasingChannelsDetails',
    add: '/api/PurchasingChannels/AddPurchasingChannels',
    save: '/api/PurchasingChannels/SavePurchasingChannels',
    remove: '/api/PurchasingChannels/DelPurchasingChannelsById',
  }),
  dictionary({
    name: 'maintainOrganizations',
    words: 'keyWords',
    list: '/Api/MaintainProject/GetMaintainOrganizations',
    detail: '/Api/MaintainProject/GetMaintainOrganizationInfo',
    add: '/Api/MaintainProject/AddMaintainOrganization',
    save: '/Api/MaintainProject/UpdMaintainOrganization',
    remove: '/Api/MaintainProject/DelMaintainOrganization',
  }),
  dictionary({
    name: 'maintainProjects',
    words: 'keyWords',
    list: '/Api/MaintainProject/GetMaintainProjects',
    add: '/Api/MaintainProject/AddMaintainProject',
    save: '/Api/MaintainProject/UpdMaintainProject',
    remove: '/Api/MaintainProject/DelMaintainProject',
  }),
)
