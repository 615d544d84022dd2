import type { PageRequest } from '@/hooks/paged-list'

/**
 * Requests for an operation that answers the rows together with the figures. The figures are loaded separately only
 * after a row has changed.
 */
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
