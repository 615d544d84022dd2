/** A table of names that stand for themselves. */
export const names = <Name extends string>(...list: Name[]) =>
  Object.fromEntries(list.map((name) => [name, name])) as { readonly [Key in Name]: Key }
