import { readOpened, tellPages } from './rights'

/** What is gone and what has come, the first few of each. */
function difference(before: string[], after: string[]) {
  const missing = (from: string[], others: string[], mark: string) => {
    const lines = from.filter((line) => !others.includes(line)).map((line) => mark + line.slice(0, 20))
    return lines.length > 6 ? [...lines.slice(0, 6), `${mark}…`] : lines
  }
  return [...missing(before, after, '-'), ...missing(after, before, '+')].join(' ')
}

// Each right that a page asks for is turned round on the phone only. The server goes on sending everything to the owner, so
// whatever is missing then is hidden by the page itself.
tellPages('each right does on each page what it should', 'rights', {}, async (walker, path) => {
  const { phone, open } = walker
  await open(path)
  const asked = await phone.evaluate(() => askedRights())
  if (!asked.length) return []
  const before = await readOpened(walker, path)
  const [effects, others]: string[][] = [[], []]
  for (const right of asked.toSorted()) {
    await open(path, right)
    const changes = difference(before, await readOpened(walker, path))
    if (changes) effects!.push(`${right}: ${changes}`)
    else others!.push(right)
  }
  return others!.length ? [...effects!, `nothing to see: ${others!.join(' ')}`] : effects!
})
