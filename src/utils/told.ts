/** When the user was last told something. */
let toldAt = -Infinity
export const noteMessage = () => void (toldAt = performance.now())
/** Whether the user has been told something since a moment, such as why the step that began then has failed. */
export const isToldSince = (moment: number) => toldAt >= moment

/** Forms of which the user was told by name what is saved, such as those that he has left meanwhile: no other message follows. */
export const toldOfForm = new WeakSet<object>()
