import { ref, watch } from 'vue'
import { showToast } from '@/utils/toast'
import { today } from '@/utils/today'

/** The date when the user last came to the app, which may stay open for days. */
const lastSeen = ref(today())
/** To be called when the user comes back to the app. */
export const renewDay = () => void (lastSeen.value = today())

/**
 * Today's date. `lastSeen` is read, too, so that Vue computes again whatever depends on the date when the user comes back
 * on another day.
 */
export const currentDay = () => lastSeen.value && today()

/**
 * A new record that is finished on another day than it was begun gets that date, unless the user has chosen another one. He
 * is told, because he may mean the day before. Of an old record only the days in `keys` follow, which it gets now.
 */
export function followDay<Values extends object>(values: Values, keys?: (keyof Values & string)[]) {
  const fields = values as Record<string, unknown>
  watch(currentDay, (day, before) => {
    const following = (keys ?? Object.keys(fields)).filter((key) => fields[key] === before)
    for (const key of following) fields[key] = day
    if (following.length) showToast({ message: `已过零点，日期改为 ${day}，请核对` })
  })
}
