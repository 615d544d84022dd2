/**
 * The hint below the form of a record that all shops of the merchant share. `again` is the word for it where the text
 * mentions it once more.
 */
export const dictionaryHint = (what: string, again = what) =>
  `建议创建通用的${what}，以便于商户下所有门店均可使用，避免创建重复、无意义${again}，增加后期管理、统计难度。`
