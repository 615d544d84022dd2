export interface Brand {
  brandId: string
  nameCn?: string
  nameEn?: string
  /** Further names with blanks between them. */
  brandlAliasName?: string
}
