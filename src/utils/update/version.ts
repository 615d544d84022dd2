/** The three numbers of a version such as "1.0.93-250110002"; its build follows the hyphen. */
const parts = (version: string) =>
  version
    .split('.')
    .slice(0, 3)
    .map((part) => parseInt(part, 10))

export const splitVersion = (version: string) => {
  const [triple = '', build = ''] = version.split('-')
  return { triple, build: parseInt(build, 10) }
}

/** Whether the first version is newer, without regard to the build. Missing numbers are ignored. */
export function shouldUpdate(version: string, other: string): boolean {
  const [a, b] = [parts(version), parts(other)]
  for (const index of [0, 1, 2]) {
    if (a[index]! > b[index]!) return true
    if (a[index]! < b[index]!) return false
  }
  return false
}

/** Whether both versions have the same three numbers. */
export function isSameVersion(version: string, other: string): boolean {
  const [a, b] = [parts(version), parts(other)]
  return [0, 1, 2].every((index) => a[index] === b[index] && Number.isInteger(a[index]))
}

/** Whether the installed version is too low (`result`), and whether it has to be updated in the store (`isLarge`). */
export function getLowerVersion(installed: string, minimum?: string): { result: boolean; isLarge: boolean } {
  if (!minimum) return { result: false, isLarge: false }
  const [mine, least] = [splitVersion(installed), splitVersion(minimum)]
  if (shouldUpdate(least.triple, mine.triple)) return { result: true, isLarge: true }
  return { result: mine.build < least.build, isLarge: false }
}
