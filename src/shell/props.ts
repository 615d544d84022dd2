import type { Component } from 'vue'
import type { Query } from './address'

interface PageComponent {
  props?: object
  /** Those that are numbers. */
  numbers?: string[]
}

/** Links from outside bring numbers as texts. What is none then is left out. */
export function withNumbers(view: Component, query: Query) {
  const { numbers = [] } = view as PageComponent
  const texts = numbers.filter((name) => typeof query[name] === 'string')
  const toNumber = (text: string) => (text.trim() && !Number.isNaN(Number(text)) ? Number(text) : undefined)
  return { ...query, ...Object.fromEntries(texts.map((name) => [name, toNumber(query[name])])) }
}

/** A page's component gets the props that it declares, and nothing else that a link may bring along. */
export const propsOf = (view: Component, query: Query) =>
  Object.fromEntries(
    Object.keys((view as PageComponent).props ?? {})
      .filter((name) => name in query)
      .map((name) => [name, query[name]]),
  )
