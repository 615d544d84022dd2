/** Whom the shop pays, and to which account. */
interface Payment {
  payee?: Payee | null
  account: string
}
interface Payee {
  id: string
}

/**
 * Whether somebody else is paid now, so that the account of the former one must go. An account that was entered before
 * anybody was chosen belongs to the chosen one.
 */
export const isOtherPayee = (former: Payee | null | undefined, chosen: Payee | null | undefined) =>
  !!former && former.id !== chosen?.id

/**
 * The account in a form that was merged with the changes of a colleague. If one of the two has chosen another payee, what
 * the other one has entered is the account of the former.
 */
export function accountAfterMerge(merged: Payment, own: Payment, stored: Payment) {
  if (isOtherPayee(own.payee, merged.payee)) return stored.account
  return isOtherPayee(stored.payee, merged.payee) ? own.account : merged.account
}
