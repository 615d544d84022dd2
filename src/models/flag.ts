/** The server's yes and no. */
export const BoolType = { True: 1, False: 2 } as const

/** Yes and no as the server takes them: 1 and 2. */
export const flag = (holds: unknown): 1 | 2 => (holds ? BoolType.True : BoolType.False)
