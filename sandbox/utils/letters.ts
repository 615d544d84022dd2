import { grouped } from './grouped.ts'

// The first character of each letter when names are sorted by pronunciation. No syllable begins with I, U or V.
const letters = 'ABCDEFGHJKLMNOPQRSTWXYZ'
const first = '阿八嚓哒妸发旮哈讥咔垃痳拏噢妑七呥扨它穵夕丫帀'
const { compare } = new Intl.Collator('zh-CN')

/** The letter of a name in an index; "#" if it has none. */
function letterOf(name: string) {
  const char = name.trim()[0] ?? ''
  if (/[a-z]/i.test(char)) return char.toUpperCase()
  if (!/\p{Script=Han}/u.test(char)) return '#'
  return letters[[...first].findLastIndex((start) => compare(start, char) <= 0)] ?? 'A'
}

/** Groups rows by the first letter of their names. */
export const byLetter = <T>(rows: T[], nameOf: (row: T) => string) =>
  grouped(rows, (row) => letterOf(nameOf(row)))
    .sort(([one], [other]) => one.localeCompare(other))
    .map(([index, children]) => ({ index, children }))
