/** Opens the phone's dialler with the number. */
export function callPhone(number: string) {
  location.href = `tel:${number.replace(/[^\d+*#,]/g, '')}`
}
