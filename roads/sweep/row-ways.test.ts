import { leadOn } from './ways'

leadOn(
  'whatever the rows of a list lead to is there',
  /<(summary-list|service-list|list-page|data-list)/,
  '.data-list .place',
  'row-ways',
)
