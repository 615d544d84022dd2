/** States of goods lent to peer shops. */
export const AllocationType = { allocating: 1, overtime: 2, allocated: 3, hasBack: 4 } as const

/** States of goods lines received from peer shops. */
export const AllocationProductType = { sold: 1, unsold: 2, hasBack: 3 } as const
