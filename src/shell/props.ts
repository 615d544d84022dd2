import type { Component } from 'vue'
import type { Query } from './address'

interface PageComponent {
  props?: object
  /** The types of those that aren't texts. */
  inputs?: Record<string, 'number' | 'boolean' | 'object'>
}

function readText(text: string, type: string) {
  try {
    const value: unknown = JSON.parse(text)
    return typeof value === type && value !== null ? value : undefined
  } catch {
    return undefined
  }
}

/** Links from outside bring all values as texts. What a page can't read is left out. */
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
