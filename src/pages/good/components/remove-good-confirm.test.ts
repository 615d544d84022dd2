import { expect, test } from 'vitest'
import { mountInPage } from '@/components/testing'
import RemoveGoodConfirm from './remove-good-confirm.vue'

test('only the whole phrase deletes, and it is typed anew each time', async () => {
  const dialog = mountInPage(RemoveGoodConfirm, { props: { visible: true } })
  const tap = (name: string) =>
    dialog
      .findAll('footer button')
      .find((button) => button.text() === name)!
      .trigger('click')
  for (const text of ['', '确认', '确认删除 ']) {
    await dialog.get('input').setValue(text)
    await tap('确认')
  }
  expect(dialog.emitted('confirm')).toBeUndefined()
  await tap('取消')
  expect([dialog.emitted('cancel'), dialog.get('input').element.value]).toEqual([[[]], ''])
  await dialog.get('input').setValue('确认删除')
  await tap('确认')
  expect([dialog.emitted('confirm'), dialog.get('input').element.value]).toEqual([[[]], ''])
})
