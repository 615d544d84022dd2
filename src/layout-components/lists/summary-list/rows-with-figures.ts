import type { PageRequest } from '@/hooks/paged-list'

/** A question whose answer has the rows and the figures over them. The figures are asked for by themselves only when a row has changed since. */
export function useRowsWithFigures<Answer>(load: (page: PageRequest) => Promise<Answer>) {
  const answers = new WeakMap<object, Promise<Answer>>()
  return {
    request(page: PageRequest) {
      const answer = load(page)
      answers.set(page, answer)
      return answer
    },
    summary(page: object) {
      const answer = answers.get(page) ?? load(page as PageRequest)
      answers.delete(page)
      return answer
    },
  }
}
