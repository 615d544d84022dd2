import type { Component } from 'vue'
import type { Query } from './address'

/**
 * What a page's component gets of its address: the props that it declares, and nothing else. Links from outside bring
 * numbers as texts.
 */
export function propsOf(view: Component, query: Query) {
  const { props = {}, numbers = [] } = view as { props?: object; numbers?: string[] }
  const given = Object.keys(props).filter((name) => name in query)
  return Object.fromEntries(given.map((name) => [name, numbers.includes(name) ? toNumber(query[name]) : query[name]]))
}

function toNumber(value: unknown) {
  const number = value === '' ? NaN : Number(value)
  return Number.isNaN(number) ? undefined : number
}
