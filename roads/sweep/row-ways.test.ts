/*
 * Hands `leadOn` the tags of lists and their rows' selector.
 */
import { leadOn } from './ways'

leadOn(
  'whatever the rows of a list lead to is there',
  /<(summary-list|service-list|list-page|data-list|dictionary-list|level-list|ledger-page)/,
  '.data-list .place',
  'row-ways',
)
