/** Chinese and Japanese keyboards may write "３０。５" for 30.5. */
export const halfWidth = (written: string) => written.normalize('NFKC').replaceAll('。', '.')
/** The digits of an amount such as "¥9,000". */
export const plainAmount = (written: string) =>
  halfWidth(written)
    .replace(/[¥元\s]/g, '')
    .replace(/,(\d\d?)$/, '.$1') // the decimal point of some phones; other commas stand between thousands
    .replaceAll(',', '')
