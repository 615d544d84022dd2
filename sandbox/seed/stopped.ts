import type { World } from '../store/world.ts'

/**
 * Stops whatever the first merchant can stop, freeze or leave out of a form, and offers new entries instead. The records that
 * refer to the old ones stay.
 */
export function stopAll(world: World) {
  const merchant = world.merchants[0]!
  const { accounts, customers, dailyTypes, employees, entries, gifts, goodForm, goods, saleChannels, warehouses } =
    merchant
  function replace<Item extends { id: string; name: string; status: 1 | 2 }>(list: Item[]) {
    const added = list.map((one) => ({ ...one, id: world.newId('entry'), name: `新${one.name}`, status: 1 as const }))
    for (const one of list) one.status = 2
    list.unshift(...added)
  }
  for (const list of Object.values(entries)) replace(list)
  for (const { children } of saleChannels) replace(children)
  replace(accounts)
  replace(dailyTypes)
  const open = { ...warehouses[0]!, warehouseId: world.newId('warehouse'), name: '新仓库' }
  for (const one of [...customers, ...gifts, ...warehouses]) one.status = 2
  warehouses.unshift(open)
  for (const employee of employees.slice(1)) employee.userStatus = 2
  // The type of a cost can even be deleted: the cost keeps its name.
  const used = new Set(goods.flatMap(({ otherCosts }) => otherCosts.map(({ typeId }) => typeId)))
  entries.costTypes = entries.costTypes.filter(({ id }) => !used.has(id))

  Object.assign(goodForm, { shopGoodNoStatus: 2, priceTypeStatus: 2, chosen: [] })
  for (const price of goodForm.prices) price.checked = 2
  merchant.customerFields = []
}
