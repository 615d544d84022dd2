import { ref, watch } from 'vue'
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

/** A new record that is finished on another day than it was begun gets that date, unless the user has chosen one. */
export function followDay(values: object) {
  const fields = values as Record<string, unknown>
  watch(currentDay, (day, before) => {
    for (const key in fields) if (fields[key] === before) fields[key] = day
  })
}
