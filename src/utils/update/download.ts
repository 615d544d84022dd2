const TIMEOUT = 60_000

/** Downloads a file and reports its progress in percent. Gives up if nothing arrives for a minute. */
export async function download(url: string, progress?: (percent: number) => void): Promise<ArrayBuffer> {
  const stop = new AbortController()
  let timer: ReturnType<typeof setTimeout>
  const alive = () => {
    clearTimeout(timer)
    timer = setTimeout(() => stop.abort(new Error('the download has stopped')), TIMEOUT)
  }
  try {
    alive()
    const answer = await fetch(url, { signal: stop.signal })
    if (answer.status !== 200) throw new Error(`the download was answered with ${answer.status}`)
    const size = Number(answer.headers.get('content-length'))
    const parts: Uint8Array<ArrayBuffer>[] = []
    let come = 0
    for (const reader = answer.body!.getReader(); ;) {
      const { done, value } = await reader.read()
      if (done) break
      alive()
      parts.push(value)
      come += value.length
      if (size) progress?.(Math.min(100, Math.floor((come / size) * 100)))
    }
    return await new Blob(parts).arrayBuffer()
  } finally {
    clearTimeout(timer!)
  }
}
