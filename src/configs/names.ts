/** An object whose values are the same as its keys. */
export const names = <Name extends string>(...list: Name[]) =>
  Object.fromEntries(list.map((name) => [name, name])) as { readonly [Key in Name]: Key }
