/** The server's yes and no. */
export const BoolType = { True: 1, False: 2 } as const

/** How the server is told whether something holds, or is in use. */
export const flag = (holds: unknown): 1 | 2 => (holds ? BoolType.True : BoolType.False)
