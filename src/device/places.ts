/** Where texts are kept by their keys. */
export interface Values {
  read(key: string): Promise<string | undefined>
  write(key: string, text: string): Promise<unknown>
  remove(key: string): Promise<unknown>
}

/** Waits for steps in several places: none is left out because another one fails. Then it rejects. */
export async function inAllPlaces(...steps: Promise<unknown>[]) {
  for (const result of await Promise.allSettled(steps)) if (result.status === 'rejected') throw result.reason
}
