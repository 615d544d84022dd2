/** Whether a warehouse, an account, a tag or another entry can be chosen. Others were stopped; what has them keeps them. */
export const isInUse = ({ status }: { status?: number } = {}) => status === 1

/** Whether an employee can't sign in any more, or a customer can't be given anything new. */
export const isFrozen = ({ userStatus }: { userStatus: number }) => userStatus === 2
