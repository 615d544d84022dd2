import type { Component } from 'vue'
import type { Query } from './address'

interface PageComponent {
  props?: object
  /** The props that are numbers or yes and no, added by `tools/build/page-files.ts`. */
  propTypes?: Record<string, 'number' | 'boolean'>
}

function readText(text: string, type: string) {
  try {
    const value: unknown = JSON.parse(text)
    return typeof value === type ? value : undefined
  } catch {
    return undefined
  }
}

/**
 * Links from outside contain only texts: converts them to the types of the page's props. Values that don't fit are left
 * out.
 */
export function readTypedProps(view: Component, query: Query) {
  const texts = Object.entries((view as PageComponent).propTypes ?? {}).filter(
    ([name]) => typeof query[name] === 'string',
  )
  return { ...query, ...Object.fromEntries(texts.map(([name, type]) => [name, readText(query[name], type)])) }
}

/** The values that the page declares as props. Others, which a link may contain, are dropped. */
export const propsOf = (view: Component, query: Query) =>
  Object.fromEntries(
    Object.keys((view as PageComponent).props ?? {})
      .filter((name) => name in query)
      .map((name) => [name, query[name]]),
  )
