import type * as allOfShell from '.'
import type { Query } from './address'
import { shell } from './navigation'
import { type Motion, type Page, usePage } from './page'

/** The shell of tests that have pages of their own, which the list of the app's pages doesn't name. */
export interface OwnPages {
  openPage(path: string, query?: Query, motion?: Motion): Promise<Page | undefined>
  relaunch(path: string, query?: Query, motion?: Motion): Promise<Page | undefined>
  replacePage(page: Page, path: string, query?: Query): Promise<Page | undefined>
  openForAnswer<Answer>(path: string, query?: Query, motion?: Motion): Promise<Answer | undefined>
}

export type OwnShell = Omit<typeof allOfShell, keyof OwnPages> & OwnPages

/** For a page of a test that answers without a component of its own. */
export function useAnswerPage<Answer = unknown>() {
  const page = usePage()
  return {
    answer: (value: Answer, closes?: number) => shell().answer(page, value, closes),
    leave: () => shell().close(page),
  }
}
