import { type UnwrapNestedRefs, effectScope, reactive } from 'vue'

const stores = new Map<() => object, object>()

/** Defines a store, which is created when it is first used and lives as long as the app. */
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

/** For tests: all stores are created anew when they are next used. */
export const forgetStores = () => stores.clear()
