/*
 * Serves the customer form and the follow-ups that are kept inside the customer records. Reading
 * turns a stored customer into the form's view, with ids resolved to names and contacts hidden
 * according to the user's rights. Saving a customer is left to saveCustomer, while follow-ups are
 * checked and written here, with a note on the customer after each change.
 */
import { type CustomerEditView, type SavedFollow, formFieldsOf } from '@/models/customer/record'
import { type Context, refuse } from '../../store/context.ts'
import { levelOf } from '../../store/customer-business.ts'
import { chosenFields } from '../../store/customer-fields.ts'
import { type Customer, customersOf, findCustomer, noteCustomer, saveCustomer } from '../../store/customers.ts'
import { pointsOf } from '../../store/money.ts'
import { may, mayCreateBuyers, need } from '../../store/rights.ts'
import { stamp } from '../../utils/time.ts'
import { contactOf } from '../embedded.ts'
import type { Operations } from '../operations.ts'

/**
 * Names are looked up when the view is built, so an id that is no longer in the merchant's lists
 * gives an undefined name, and such a tag drops out. Without the right to all customer
 * information, choosable is undefined.
 */
function editView(context: Context, customer: Customer): CustomerEditView {
  const { customerId: id, maintainer, shopId, customerSource, tagList, choosable } = customer
  const { employees, entries } = context.merchant
  return {
    ...formFieldsOf(customer),
    id,
    maintainer,
    shopId,
    customerSource,
    maintainerName: employees.find(({ userId }) => userId === maintainer)?.userName,
    customerSourceName: entries.customerSources.find((source) => source.id === customerSource)?.name,
    tagList: entries.customerTags
      .filter((tag) => tagList.includes(tag.id))
      .map((tag) => ({ id: tag.id, tag: tag.name })),
    ...contactOf(context, customer),
    choosable: may(context, 'sale_customer_all_info') ? choosable : undefined,
  }
}

/** A follow-up and its customer. */
function findFollow(context: Context, wanted?: string) {
  // Follow-ups have no list of their own, so the search goes through the customers that
  // customersOf returns for this context.
  for (const customer of customersOf(context)) {
    const follow = customer.follows.find(({ id }) => id === wanted)
    if (follow) return { customer, follow }
  }
  return refuse('该跟进记录已被删除')
}
const typeOf = ({ merchant }: Context, wanted: string) =>
  merchant.entries.followTypes.find(({ id }) => id === wanted)?.name

/**
 * Adds a follow-up without an id and edits the one with the given id. The save operation looks its
 * id up beforehand, so an unknown or absent id is refused there instead of creating a follow-up.
 */
function saveFollow(
  context: Context,
  { id, customerId, followDate, followTypeId, followContent, imgList, followStatus, remindDate = '' }: SavedFollow,
) {
  // For an edit, the customer is the one who holds the follow-up, and the customerId of the
  // request is ignored.
  const known = id ? findFollow(context, id) : undefined
  const customer = known?.customer ?? findCustomer(context, customerId)
  if (!followDate) refuse('请选择跟进日期')
  const type = typeOf(context, followTypeId) ?? refuse('请选择跟进类型')
  if (!followContent?.trim()) refuse('请输入跟进内容')
  if (followStatus === 1 && !remindDate) refuse('请选择提醒日期')
  // Built after the checks, so a refused request changes nothing. A reminder date is kept only
  // with followStatus 1 and is emptied otherwise.
  const given = {
    followDate,
    followTypeId,
    followContent,
    imgList,
    followStatus,
    remindDate: followStatus === 1 ? remindDate : '',
  }
  // Editing in place keeps the id, customer, operator and time of the first entry. New follow-ups
  // go to the front.
  if (known) Object.assign(known.follow, given)
  else
    customer.follows.unshift({
      ...given,
      id: context.world.newId('follow'),
      customerId: customer.customerId,
      operator: context.user.userName,
      time: stamp(),
    })
  noteCustomer(customer, context, known ? '编辑跟进' : '新增跟进', `${type}：${followContent}`)
}

export const operations: Operations = {
  '/api/Merchant/GetCheckedConfigList': (_, { merchant }) => chosenFields(merchant.customerFields),

  '/api/Customers/GetCustomerInfo': ({ id }, context) => editView(context, findCustomer(context, id)),
  '/api/Customers/AddCustomerInfo': (given, context) => {
    const isForOrder = given.createWay === 3 // by the picker in the form of an order
    // The right to customers is skipped only if both hold: createWay is 3 and the user may create
    // buyers.
    if (!isForOrder || !mayCreateBuyers(context)) need(context, 'sale_customer')
    const customer = saveCustomer(context, { ...given, id: undefined })
    return {
      customerCode: customer.customerId,
      customerGrade: levelOf(context.merchant, customer)?.name,
      points: pointsOf(context.merchant, customer.customerId),
    }
  },
  '/api/Customers/SaveCustomerInfo': (given, context) =>
    void saveCustomer(context, { ...given, id: findCustomer(context, given.id!).customerId }),

  '/api/CustomerFollow/GetFollowIdDetails': ({ id }, context) => {
    const {
      follow: { operator: _, time: __, ...follow },
    } = findFollow(context, id)
    return { ...follow, followTypeName: typeOf(context, follow.followTypeId) }
  },
  '/api/CustomerFollow/AddCustomerFollowinfo': (given, context) => saveFollow(context, { ...given, id: undefined }),
  '/api/CustomerFollow/SaveCustomerFollowinfo': (given, context) =>
    saveFollow(context, { ...given, id: findFollow(context, given.id).follow.id }),
  '/api/CustomerFollow/DeleFollowById': ({ id }, context) => {
    const { customer, follow } = findFollow(context, id)
    customer.follows.splice(customer.follows.indexOf(follow), 1)
    noteCustomer(customer, context, '删除跟进', `${typeOf(context, follow.followTypeId)}：${follow.followContent}`)
  },
}
