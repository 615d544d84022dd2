const ms = (value) => value.toFixed(0)
const kB = (value) => (value / 1000).toFixed(1)
const MB = (value) => (value / 1e6).toFixed(1)
const percent = (value) => (value * 100).toFixed(1)

const lines = [
  ['home: JS, kB compressed', (run) => run.wire.js, kB],
  ['home: CSS, kB compressed', (run) => run.wire.css, kB],
  ['home: total, kB', (run) => run.wire.total, kB],
  ['home: requests', (run) => run.wire.requests, ms],
  ['home: tiles painted, ms', (run) => run.home.painted, ms],
  ['home: at rest, ms', (run) => run.home.rested, ms],
  ['list: first rows painted, ms', (run) => run.list?.painted, ms],
  ['row to detail painted, ms', (run) => run.detail?.painted, ms],
  ['row to detail at rest, ms', (run) => run.detail?.rested, ms],
  ['back to list painted, ms', (run) => run.back?.painted, ms],
  ['back to list at rest, ms', (run) => run.back?.rested, ms],
  ['form painted, ms', (run) => run.form?.painted, ms],
  ['form: at rest, ms', (run) => run.form?.rested, ms],
  ['form, first opening painted, ms', (run) => run.formFirst?.painted, ms],
  ['typing: longest task, ms', (run) => run.typing, ms],
  ['scroll: frames over 33 ms, %', (run) => run.scroll?.slowFrames, percent],
  ['scroll: time in such frames, %', (run) => run.scroll?.slowTime, percent],
  ['scroll: longest task, ms', (run) => run.scroll?.longestTask, ms],
  ['scroll: to 1,000 rows, s', (run) => run.scroll?.seconds, ms],
  ['heap: home, MB', (run) => run.homeHeap, MB],
  ['heap: 1,000 rows, MB', (run) => run.fullHeap, MB],
  ['heap: home again, MB', (run) => run.leftHeap, MB],
  ['at 1,000 rows: row to detail painted, ms', (run) => run.far?.detail.painted, ms],
  ['at 1,000 rows: back painted, ms', (run) => run.far?.back.painted, ms],
]

/** A table of medians, with the lowest and highest value behind each. */
export function report(results) {
  const names = Object.keys(results)
  const measured = ([, read]) => names.every((name) => results[name].every((run) => read(run) !== undefined))
  const cell = (name, read, show) => {
    const values = results[name].map(read).sort((a, b) => a - b)
    return `${show(values[values.length >> 1])} (${show(values[0])}-${show(values.at(-1))})`
  }
  return [
    `| | ${names.join(' | ')} |`,
    `|---${'|---'.repeat(names.length)}|`,
    ...lines
      .filter(measured)
      .map(([label, read, show]) => `| ${label} | ${names.map((name) => cell(name, read, show)).join(' | ')} |`),
  ].join('\n')
}
