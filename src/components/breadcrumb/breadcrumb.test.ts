/*
 * Mounts the breadcrumb with a path of four levels and checks that the current one ends inside the
 * window and ignores a tap, while a tap on an earlier level emits both events.
 */
import { expect, test } from 'vitest'
import { mountInPage } from '../testing'
import VnxBreadcrumb from './vnx-breadcrumb.vue'

test('an earlier level shortens the path, the current one does nothing; a long path shows its end', async () => {
  const path = ['总部', '静安旗舰店', '名称很长的第二销售小组', '名称很长的第三销售小组'].map((name, id) => ({
    id,
    name,
  }))
  const crumbs = mountInPage(VnxBreadcrumb, { props: { modelValue: path } })
  const current = crumbs.get('[aria-current]')
  expect(current.element.getBoundingClientRect().right).toBeLessThanOrEqual(window.innerWidth)
  await current.trigger('click')
  expect(crumbs.emitted('change')).toBeUndefined()
  await crumbs.findAll('button')[1]!.trigger('click')
  // Button 1 is the second level: the model gets levels 0 and 1, and change carries just the
  // tapped one.
  expect([crumbs.emitted('update:modelValue'), crumbs.emitted('change')]).toEqual([[[path.slice(0, 2)]], [[path[1]]]])
})
