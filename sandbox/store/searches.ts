import type { Context } from './context.ts'

/** Remembers the searched words for each kind of search (`LogType`), the latest first. */
export function rememberSearch({ searches }: Context['user'], keyWords = '', type: number) {
  const words = keyWords.trim()
  if (words) searches[type] = [words, ...(searches[type] ?? []).filter((known) => known !== words)].slice(0, 20)
}
