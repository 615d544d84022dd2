/** What a JSON text in an address holds. A value that came as it is stays so; what can't be read is nothing. */
export function readJson<Value>(value?: unknown): Partial<Value> | undefined {
  if (typeof value !== 'string') return (value as Value) ?? undefined
  try {
    return JSON.parse(value) ?? undefined
  } catch (error) {
    console.error(error)
  }
}
