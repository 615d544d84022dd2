import type { Component } from 'vue'
import type { Query } from './address'

interface PageComponent {
  props?: object
  /** Those that aren't texts. */
  inputs?: Record<string, 'number' | 'record'>
}

/** Links from outside bring numbers and records as texts. What can't be read is left out. */
function readText(text: string, type: 'number' | 'record') {
  try {
    const value: unknown = JSON.parse(text)
    return typeof value === (type === 'number' ? 'number' : 'object') && value !== null ? value : undefined
  } catch {
    return undefined
  }
}
export function readInputs(view: Component, query: Query) {
  const texts = Object.entries((view as PageComponent).inputs ?? {}).filter(([name]) => typeof query[name] === 'string')
  return { ...query, ...Object.fromEntries(texts.map(([name, type]) => [name, readText(query[name], type)])) }
}

/** A page's component gets the props that it declares, and nothing else that a link may bring along. */
export const propsOf = (view: Component, query: Query) =>
  Object.fromEntries(
    Object.keys((view as PageComponent).props ?? {})
      .filter((name) => name in query)
      .map((name) => [name, query[name]]),
  )
