/*
 * Takes tags and tag groups through their life on the tag pages: creating, refusing a taken name,
 * moving into a group, renaming and deleting. Both tests check the counts in the list after each
 * change, so every step builds on the one before it and can't be moved alone. The first test ends
 * by asking for an item that carried the deleted tag in the seed, to see that the goods have lost
 * it too.
 */
import { expect, test } from 'vitest'
import { seededWorld } from '../sandbox/seed/world'
import { agree, atTop, back, press, row, showsAt, tapAt } from './hands'
import { answerTo, openSignedIn, pageOnTop } from './phone'

const [list, add, group] = ['pages/tag/list', 'pages/tag/add', 'pages/tag/tag-group-detail']

test('a tag gets into a group, and deleted there it is gone from the group, the list and the goods', async () => {
  const phone = await openSignedIn('boss', list)
  const create = async (kind: string) => {
    await press(phone, '新增', list)
    await pageOnTop(phone, list).getByRole('dialog').getByText(kind, { exact: true }).tap()
  }
  // Made before the form is open and used for the group and for both names of the tag: a locator
  // is looked up anew at each use.
  const name = row(phone, '名称', add).locator('input')
  await create('标签组')
  await name.fill('情人节')
  await press(phone, '保存', add)
  await atTop(phone, list)

  await create('标签')
  await name.fill('特价')
  await tapAt(phone, add, '选填，单选')
  await tapAt(phone, 'picker-pages/customer-tag', '情人节')
  // The refused save must leave the form open with its choices, so the group is checked next and
  // only the name is replaced.
  expect((await answerTo(phone, 'AddProductTagInfo', () => press(phone, '保存', add))).code).not.toBe(200) // the name is taken
  await row(phone, '所属标签组', add).getByText('情人节').waitFor()
  await name.fill('心动 & 橱窗')
  await press(phone, '保存', add)
  // Typed with spaces around the sign, the name is looked for without them here and below.
  await showsAt(phone, 'pages/tag/add-success', '心动&橱窗')
  await press(phone, '返回标签管理')
  await showsAt(phone, list, /心动&橱窗（0件）情人节/)

  await tapAt(phone, list, '按分组', /^情人节/)
  await press(phone, '移入标签', group)
  // Confirming an empty choice must not close the picker, since the next step still taps a tag in
  // it.
  await press(phone, '确认', 'picker-pages/tag-group-move') // no tag is chosen yet
  await tapAt(phone, 'picker-pages/tag-group-move', '特价')
  await press(phone, '确认')
  await showsAt(phone, group, /特价（[1-9]\d*件）/)
  await back(phone, group)
  // The new group holds two tags by now: 心动&橱窗, created in it, and 特价, moved in.
  await showsAt(phone, list, /情人节（2标签）.*营销活动（2标签）/)

  await tapAt(phone, list, /^情人节/)
  await tapAt(phone, group, /^特价/)
  await press(phone, '更多操作', 'pages/tag/tag-detail')
  await tapAt(phone, 'pages/tag/tag-detail', '编辑')
  await press(phone, '删除', 'pages/tag/tag-edit')
  await agree(phone)
  // The lookahead at the start rejects the text if 特价 stands anywhere before or after the tag that
  // has to remain.
  await showsAt(phone, group, /^(?!.*特价).*心动&橱窗/)
  await back(phone, group)
  await showsAt(phone, list, /情人节（1标签）/)
  await tapAt(phone, list, '按标签')
  await showsAt(phone, list, /^(?!.*特价).*新到/)

  const [merchant] = seededWorld().merchants
  const { id } = merchant!.entries.goodTags.find((tag) => tag.name === '特价')!
  // The seed still has the tag on its goods, so it yields an item that is known to have carried
  // it.
  const good = merchant!.goods.find(({ tagList, deleteTime }) => !deleteTime && tagList.includes(id))!
  const { data } = await answerTo<{ tagList: unknown[] }>(phone, 'GetProductBase', () =>
    phone.goto(`#/pages/good/detail/detail?id=${good.id}`),
  )
  expect(data.tagList).not.toContainEqual(expect.objectContaining({ name: '特价' }))
})

test('a group is renamed, and its tags stay without a group once it is deleted', async () => {
  const phone = await openSignedIn('boss', list)
  // Finds the group by the start of its current name, so after the renaming it has to be called
  // with the new one.
  const edit = async (name: string) => {
    await tapAt(phone, list, new RegExp(`^${name}`))
    await press(phone, '更多操作', group)
    await tapAt(phone, group, '编辑')
  }
  await tapAt(phone, list, '按分组')
  await showsAt(phone, list, /未分组标签（2标签）陈列（2标签）/)
  await edit('陈列')
  await row(phone, '名称', add).locator('input').fill('橱窗')
  await press(phone, '保存', add)
  await showsAt(phone, list, /未分组标签（2标签）橱窗（2标签）/)
  await edit('橱窗')
  await press(phone, '删除', add)
  await agree(phone)
  // The two tags of the deleted group join the two that had none, 2 + 2 = 4, and the group itself
  // may not follow.
  await showsAt(phone, list, /未分组标签（4标签）(?!橱窗)/)
  await tapAt(phone, list, /^未分组标签/)
  await showsAt(phone, group, /橱窗陈列.*镇店之宝/)
})
