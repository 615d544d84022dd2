/** A whole number as text between two bounds; an empty one steps up to 1. */
export function useSteps(value: () => string, bounds: () => { min: number; max: number }, set: (text: string) => void) {
  const number = () => parseInt(value(), 10)
  const mayDecrease = () => value() !== '' && number() > bounds().min
  const mayIncrease = () => value() === '' || number() < bounds().max
  return {
    mayDecrease,
    mayIncrease,
    decrease: () => mayDecrease() && set(String(number() - 1)),
    increase: () => mayIncrease() && set(value() === '' ? '1' : String(number() + 1)),
    /** Digits only, and no more than the largest number has. */
    typed: (text: string) => set(text.replace(/\D/g, '').slice(0, String(bounds().max).length)),
    /** What is no number within the bounds becomes empty. */
    left() {
      if (value() === '') return
      const { min, max } = bounds()
      set(number() >= min && number() <= max ? String(number()) : '')
    },
  }
}
