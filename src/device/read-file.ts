/** In ms. */
const PATIENCE = 30_000
/** Gives up a load if nothing arrives for half a minute. `load` calls `arrived` for each part that does. */
export async function patiently<Loaded>(load: (signal: AbortSignal, arrived: () => void) => Promise<Loaded>) {
  const stop = new AbortController()
  let timer: ReturnType<typeof setTimeout>
  const arrived = () => {
    clearTimeout(timer)
    timer = setTimeout(() => stop.abort(new DOMException('nothing arrives', 'TimeoutError')), PATIENCE)
  }
  arrived()
  return load(stop.signal, arrived).finally(() => clearTimeout(timer))
}
/** Whether a load was given up: on such a line the next one would take as long. */
export const isGivenUp = (error: unknown) => /^(Timeout|Abort)Error/.test(String(error))

/** Reads the file behind a local path or a web address, and reports the progress in percent. */
export const readFile = (address: string, progress?: (percent: number) => void): Promise<Blob> =>
  patiently(async (signal, arrived) => {
    const answer = await fetch(address, { signal })
    if (!answer.ok) throw new Error(`the download was answered with ${answer.status}`)
    const size = Number(answer.headers.get('content-length'))
    const parts: Uint8Array<ArrayBuffer>[] = []
    let come = 0
    for (const reader = answer.body!.getReader(); ;) {
      const { done, value } = await reader.read()
      if (done) return new Blob(parts, { type: answer.headers.get('content-type') ?? '' })
      arrived()
      parts.push(value)
      come += value.length
      if (size) progress?.(Math.min(100, Math.floor((come / size) * 100)))
    }
  })
