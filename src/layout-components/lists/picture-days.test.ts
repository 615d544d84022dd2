/*
 * Mounts pictures with mixed sending times, and checks their grouping by day and the index that a
 * click emits.
 */
import { expect, test } from 'vitest'
import { mountInPage } from '@/components/testing'
import PictureDays from './picture-days.vue'

test('pictures stand under their days in the order in which they came, and are opened by their place among all', async () => {
  const now = Date.now()
  // Today comes back after 2024 and gets a second section, since the pictures aren't sorted; NaN
  // gives a section without heading.
  const sent = [now, now, new Date('2024-03-05T23:59').getTime(), now, NaN]
  const view = mountInPage(PictureDays, {
    props: { pictures: sent.map((sentTime, at) => ({ url: `blob:${at}`, sentTime })) },
  })
  expect(
    view
      .findAll('section')
      .map((day) => [day.find('h2').exists() && day.get('h2').text(), day.findAll('button').length]),
  ).toEqual([
    ['今天', 2],
    ['2024/03/05', 1],
    ['今天', 1],
    [false, 1], // nobody can read when it was sent
  ])
  await view.findAll('button')[3]!.trigger('click')
  expect(view.emitted('open')).toEqual([[3]])
})
