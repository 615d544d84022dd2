/** When the user was last told something. */
let toldAt = -Infinity
export const noteMessage = () => void (toldAt = performance.now())
/** Whether the user has been told something since a moment, such as why the step that began then has failed. */
export const isToldSince = (moment: number) => toldAt >= moment
