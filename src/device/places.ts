/** Where texts are kept by their keys. */
export interface Values {
  read(key: string): Promise<string | undefined>
  write(key: string, text: string): Promise<unknown>
  remove(key: string): Promise<unknown>
  /** Reads and writes in one step, between which no other tab writes. The installed app has no tabs, and needs none. */
  update?(key: string, next: (text?: string) => string): Promise<unknown>
}

/** Waits for steps in several places: none is left out because another one fails. Then it rejects. */
export async function inAllPlaces(...steps: Promise<unknown>[]) {
  for (const result of await Promise.allSettled(steps)) if (result.status === 'rejected') throw result.reason
}
