import { getDicName } from '@/models/source-item'
import { type DepositMatch, sourcingStates } from '@/models/sourcing'
import { refresh } from '@/services/changes'
import { showToast } from '@/utils/toast'

/** Says that a colleague has taken a sourcing order further since it was loaded, and shows its new state. */
export function tellSourcingState({ orderStatus }: DepositMatch) {
  refresh('sourcing')
  showToast({ message: `该单${getDicName(sourcingStates, orderStatus)}` })
}
