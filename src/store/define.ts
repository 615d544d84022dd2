import { type UnwrapNestedRefs, effectScope, reactive } from 'vue'

const stores = new Map<() => object, object>()

/** What many pages share: made when it is first asked for, and kept as long as the app runs. */
export const defineStore =
  <Store extends object>(setup: () => Store) =>
  (): UnwrapNestedRefs<Store> => {
    if (!stores.has(setup))
      stores.set(
        setup,
        effectScope(true).run(() => reactive(setup()))!,
      )
    return stores.get(setup) as UnwrapNestedRefs<Store>
  }

/** For tests: the next ones are as after a start of the app. */
export const forgetStores = () => stores.clear()
