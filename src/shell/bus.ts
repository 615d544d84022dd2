type Listener = (...payload: any[]) => void // eslint-disable-line @typescript-eslint/no-explicit-any -- each event has a payload of its own

const listeners = new Map<string, Set<Listener>>()

/** Events for the whole app. */
export const bus = {
  /** Returns a function that removes the listener. */
  on(name: string, listener: Listener) {
    const all = listeners.get(name) ?? new Set()
    listeners.set(name, all.add(listener))
    return () => bus.off(name, listener)
  },
  off(name: string, listener: Listener) {
    const all = listeners.get(name)
    all?.delete(listener)
    if (!all?.size) listeners.delete(name)
  },
  once(name: string, listener: Listener) {
    const stop = bus.on(name, (...payload) => {
      stop()
      listener(...payload)
    })
    return stop
  },
  /** Returns the number of listeners. If one fails, the others are still called. */
  emit(name: string, ...payload: unknown[]): number {
    const all = [...(listeners.get(name) ?? [])]
    for (const listener of all) {
      try {
        listener(...payload)
      } catch (error) {
        console.error(error)
      }
    }
    return all.length
  },
}
