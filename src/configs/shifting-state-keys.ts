/** The last state of each form's switch "move to another warehouse". */
export const ShiftingStateKeys = {
  authenticate: 'AUTHENTICATE-SHIFTING-STATE',
  curing: 'CURING-SHIFTING-STATE',
  curingComplete: 'CURING-SHIFTING-STATE-COMPLETE',
}
