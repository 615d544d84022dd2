import type { World } from '../store/world.ts'

/** Stops whatever the first merchant can stop, freeze or leave out of a form. The records that refer to it stay. */
export function stopAll({ merchants: [merchant] }: World) {
  const { accounts, customers, dailyTypes, employees, entries, gifts, goodForm, saleChannels, warehouses } = merchant!
  const channels = saleChannels.flatMap(({ children }) => children)
  for (const one of [
    ...Object.values(entries).flat(),
    ...channels,
    ...accounts,
    ...customers,
    ...dailyTypes,
    ...gifts,
    ...warehouses,
  ])
    one.status = 2
  for (const employee of employees.slice(1)) employee.userStatus = 2
  entries.costTypes.splice(0, entries.costTypes.length - 1) // this one can be deleted: its costs keep the name
  Object.assign(goodForm, { shopGoodNoStatus: 2, priceTypeStatus: 2, chosen: [] })
  for (const price of goodForm.prices) price.checked = 2
  merchant!.customerFields = []
}
