/** An object in which each value is the same as its key. */
export const names = <Name extends string>(...list: Name[]) =>
  Object.fromEntries(list.map((name) => [name, name])) as { readonly [Key in Name]: Key }
