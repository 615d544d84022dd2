import type { Component } from 'vue'
import type { Query } from './address'

interface PageComponent {
  props?: object
  /** The types of props that aren't strings, as `tools/page-files.ts` adds them. */
  propTypes?: Record<string, 'number' | 'boolean' | 'object'>
}

function readText(text: string, type: string) {
  try {
    const value: unknown = JSON.parse(text)
    return typeof value === type && value !== null ? value : undefined
  } catch {
    return undefined
  }
}

/** Links from outside bring all values as texts: those of other props are parsed. A text that isn't of the prop's type is left out. */
export function readTypedProps(view: Component, query: Query) {
  const texts = Object.entries((view as PageComponent).propTypes ?? {}).filter(
    ([name]) => typeof query[name] === 'string',
  )
  return { ...query, ...Object.fromEntries(texts.map(([name, type]) => [name, readText(query[name], type)])) }
}

/** A page's component gets the props that it declares, and nothing else that a link may bring along. */
export const propsOf = (view: Component, query: Query) =>
  Object.fromEntries(
    Object.keys((view as PageComponent).props ?? {})
      .filter((name) => name in query)
      .map((name) => [name, query[name]]),
  )
