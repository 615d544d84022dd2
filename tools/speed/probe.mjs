// Runs in the measured page before its own scripts.
export function probe({ tile, counts }) {
  const frame = () => new Promise(requestAnimationFrame)
  const shown = (element) => element?.checkVisibility({ opacityProperty: true, visibilityProperty: true })

  /** The shown elements of a selector: frameworks keep earlier pages in the document, hidden. */
  const all = (selector) => [...document.querySelectorAll(selector)].filter(shown)

  /** How an element stands: unchanged from one frame to the next means that it rests. */
  const stance = (element) => {
    const { x, y } = element.getBoundingClientRect()
    let opacity = 1
    for (let node = element; node instanceof Element; node = node.parentElement)
      opacity *= getComputedStyle(node).opacity
    return `${x.toFixed(1)} ${y.toFixed(1)} ${opacity.toFixed(2)}`
  }
  /** Whether anything as large as a page is in a transition: neither waiting to begin nor endless. */
  const moving = () =>
    document.getAnimations().some(({ playState, effect }) => {
      const { progress, endTime } = effect.getComputedTiming()
      return (
        playState === 'running' &&
        progress !== null &&
        Number.isFinite(endTime) &&
        !effect.pseudoElement &&
        effect.target.getBoundingClientRect().height > innerHeight / 2
      )
    })

  /**
   * Waits until `find` gives an element. `painted`: the second frame since it was there.
   * `rested`: since then it has not moved and no transition of a page runs.
   */
  async function when(find) {
    let element
    do await frame()
    while (!(element = find()))
    const painted = await frame()
    let rested = painted
    for (let still = 0, last = stance(element); still < 5; still++) {
      const time = await frame()
      const now = stance(element)
      if (now !== last || moving()) [rested, last, still] = [time, now, -1]
    }
    return { painted, rested }
  }

  const nth = (selector, count) => () => {
    const element = document.querySelectorAll(selector)[count - 1]
    return shown(element) ? element : all(selector)[count - 1]
  }

  const tapped = new Map()
  /** The element tapped last of a selector, once it is shown again where it was. */
  const returned = (selector) => () => {
    const { reference, text, x, y } = tapped.get(selector)
    const kept = reference.deref()
    const element =
      kept?.isConnected && kept.textContent === text ? kept : document.elementFromPoint(x, y)?.closest(selector)
    if (!shown(element) || element.textContent !== text) return null
    const box = element.getBoundingClientRect()
    return Math.abs(box.y + box.height / 2 - y) <= 2 && element
  }

  let start
  let outcome
  addEventListener(
    'touchend',
    (event) => {
      start = event.timeStamp
    },
    { capture: true, passive: true },
  )

  const speed = {
    home: when(nth(tile, counts.tile)),

    /** Where to tap: the middle of the selector's shown element that is nearest to the screen's middle. */
    point(selector) {
      const middles = all(selector).map((element) => {
        const { x, y, width, height } = element.getBoundingClientRect()
        return { element, x: x + width / 2, y: y + height / 2 }
      })
      const distance = ({ y }) => Math.abs(y - innerHeight / 2)
      const { element, x, y } = middles.reduce((best, next) => (distance(next) < distance(best) ? next : best))
      // Held weakly: the heap is measured later.
      tapped.set(selector, { reference: new WeakRef(element), text: element.textContent, x, y })
      return { x, y }
    },

    /** Begins to wait for `count` elements, or without a count for the return of the one tapped last. */
    expect(selector, count) {
      const find = count ? nth(selector, count) : returned(selector)
      start = undefined
      outcome = when(() => start && find())
    },

    goBack() {
      start = performance.now()
      history.back()
    },

    /** The times of what was expected, since the tap. */
    async outcome() {
      const { painted, rested } = await outcome
      return { painted: painted - start, rested: rested - start }
    },

    inView: (selector) => all(selector).some((element) => element.getBoundingClientRect().top < innerHeight),

    /** Records frames and long tasks until `stop`. */
    record() {
      const frames = []
      const tasks = []
      let running = true
      const observer = new PerformanceObserver((list) =>
        tasks.push(...list.getEntries().map(({ duration }) => duration)),
      )
      observer.observe({ type: 'longtask' })
      const loop = async () => {
        for (let last = await frame(); running;) {
          const now = await frame()
          frames.push(now - last)
          last = now
        }
      }
      loop()
      speed.stop = () => {
        running = false
        observer.disconnect()
        const slow = frames.filter((time) => time > 33)
        const sum = (times) => times.reduce((total, time) => total + time, 0)
        return {
          slowFrames: slow.length / frames.length,
          slowTime: sum(slow) / sum(frames),
          longestTask: Math.max(0, ...tasks),
        }
      }
    },

    /** What was asked for until `time`, by kind, as it came over the wire. */
    wire(time) {
      const entries = [...performance.getEntriesByType('navigation'), ...performance.getEntriesByType('resource')]
      const early = entries.filter(({ startTime }) => startTime <= time)
      const bytes = (pattern) =>
        early.reduce((sum, entry) => sum + (pattern.test(new URL(entry.name).pathname) ? entry.encodedBodySize : 0), 0)
      return { js: bytes(/\.js$/), css: bytes(/\.css$/), total: bytes(/./), requests: early.length }
    },
  }
  window.speed = speed
}
