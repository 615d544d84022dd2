import type * as shell from '.'
import type { Query } from './address'
import type { Motion, Page } from './stack'

/** The shell of tests that have pages of their own, which the list of the app's pages doesn't name. */
export interface OwnPages {
  openPage(path: string, query?: Query, motion?: Motion): Promise<Page | undefined>
  relaunch(path: string, query?: Query, motion?: Motion): Promise<Page | undefined>
  replacePage(page: Page, path: string, query?: Query): Promise<Page | undefined>
  openForAnswer<Answer>(path: string, query?: Query, motion?: Motion): Promise<Answer | undefined>
}

export type OwnShell = Omit<typeof shell, keyof OwnPages> & OwnPages
