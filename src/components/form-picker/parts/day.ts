import { usePickedValue } from './value'

/** The props of a field with a day. */
export interface DayProps {
  title?: string
  placeholder?: string
  minDate?: string
  maxDate?: string
  modelValue?: string
  disabled?: boolean
}

/** The day of a field, and what takes over a chosen one. */
export function useDay(props: Pick<DayProps, 'modelValue' | 'disabled'>, chosen: (day: string) => void) {
  const { value, pick } = usePickedValue('calendar-picker', { props, fromModel: (day?: string) => day ?? '' })
  return {
    value,
    pick(day: string) {
      pick(day)
      chosen(day)
    },
  }
}
