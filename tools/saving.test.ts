import { readFileSync, readdirSync } from 'node:fs'
import { expect, test } from 'vitest'

const textOf = (folder: string) =>
  readdirSync(folder)
    .map((name) => readFileSync(`${folder}/${name}`, 'utf8'))
    .join('\n')

test('every form is among the roads about two phones and lost answers', () => {
  const forms = [...textOf('src/services').matchAll(/: (?:edits|creates)\([^]*?'\/[^']*\/(\w+)'/g)].map(
    ([, name]) => name!,
  )
  const roads = textOf('roads/saving')
  expect(forms.length).toBeGreaterThan(50)
  expect(forms.filter((name) => !roads.includes(name))).toEqual([])
})
