/*
 * Checks that search words are marked literally and regardless of case, even if they mean
 * something in a pattern, in HTML or in a replacement text.
 */
import { expect, test } from 'vitest'
import { mountInPage } from '@/components/testing'
import SearchItem from './search-item.vue'

test.each([
  ['flap', 'Classic FLAP 和 Flap', ['flap', 'flap']],
  ['(.*)', '成色 9.5 (.*)', ['(.*)']],
  ['<b>', '写着 <b>粗体</b>', ['<b>']],
  ['$&', '价格 $&', ['$&']],
  ['包', '没有这个字', []],
])('"%s" is marked in "%s" as it was typed', (words, text, marked) => {
  const item = mountInPage(SearchItem, {
    props: { words, item: { messageUId: '1', sentUserId: '2', sentTime: 0, text } },
  })
  expect(item.findAll('mark').map((mark) => mark.text())).toEqual(marked)
  // Marking must neither lose nor add characters.
  expect(item.get('.text').text().toLowerCase()).toBe(text.toLowerCase())
})
