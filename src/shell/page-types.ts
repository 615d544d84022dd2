import type { AllowedComponentProps, ComponentCustomProps, VNodeProps } from 'vue'
import type { Query } from './address'

/** All pages by their path, with their components. `npm run typecheck` and the development server write this list. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type -- the list is written by a tool
export interface Pages {}
export type PagePath = keyof Pages

type PropsOf<Path extends PagePath> = Pages[Path] extends abstract new (...args: never) => { $props: infer Props }
  ? Props
  : never
type Common = keyof (VNodeProps & AllowedComponentProps & ComponentCustomProps)
type Declared<Props> = { [Key in keyof Props as Key extends Common | `on${string}` ? never : Key]: Props[Key] }

type NoQuery = Record<string, undefined>

/** What a page is opened with: its props. If the path may be that of any page, the values aren't checked. */
export type QueryOf<Path extends PagePath> = [PagePath] extends [Path]
  ? Query
  : keyof Declared<PropsOf<Path>> extends never
    ? NoQuery
    : Declared<PropsOf<Path>>

/** What a page answers: the value of its event `answer`. */
export type AnswerOf<Path extends PagePath> =
  PropsOf<Path> extends { onAnswer?: (answer: infer Answer, ...rest: never) => unknown } ? Answer : undefined

/** The arguments behind a page's path. The query may be left out if no prop is required. */
export type Given<Path extends PagePath, Rest extends unknown[]> =
  Partial<QueryOf<Path>> extends QueryOf<Path> ? [query?: QueryOf<Path>, ...Rest] : [query: QueryOf<Path>, ...Rest]
