/*
 * Builds the flat object of customer values that list and details share. Level, shop and
 * maintainer are turned into names, the points are read for the merchant, and marksOf derives
 * further marks from the customer's habits.
 */
import { CustomerType } from '@/models/customer/record'
import { getDicName } from '@/models/source-item'
import type { Context } from '../../store/context.ts'
import { type Habits, habitsOf, levelOf, marksOf } from '../../store/customer-business.ts'
import type { Customer } from '../../store/customers.ts'
import { pointsOf } from '../../store/money.ts'

/**
 * The common values of a customer in lists, cards and details. Fields that an answer doesn't declare are removed later.
 */
export function fieldsOf({ merchant }: Context, customer: Customer, habits: Habits = habitsOf(merchant, customer)) {
  // A caller that already has the habits passes them, as the list does; otherwise they are worked
  // out for this one customer.
  const {
    customerId: id,
    name,
    codeName,
    customerLogo,
    sex,
    status,
    customerType,
    lumeaBindStatus,
    createTime,
  } = customer
  // A level, shop or maintainer that isn't found leaves its name undefined and doesn't fail.
  return {
    id,
    name,
    codeName,
    customerLogo,
    sex,
    userStatus: status,
    lumeaBindStatus,
    createTime,
    ...marksOf(habits),
    customerTypeName: getDicName(CustomerType, customerType),
    customerGrade: levelOf(merchant, customer)?.name,
    usePoints: pointsOf(merchant, id),
    shopName: merchant.shops.find(({ shopId }) => shopId === customer.shopId)?.shopName,
    maintainer: merchant.employees.find(({ userId }) => userId === customer.maintainer)?.userName,
  }
}
