import { compile } from '@vue/compiler-dom'
import { expect, test } from 'vitest'
import { lineBreaksAreNoBlanks } from './line-breaks'

const textsOf = (template: string) => {
  const { ast } = compile(template, { nodeTransforms: [lineBreaksAreNoBlanks] })
  return (
    ast.loc.source &&
    JSON.stringify(ast, (key, value) => (['loc', 'codegenNode', 'helpers'].includes(key) ? undefined : value))
      .match(/(?<="content":")[^"]*/g)!
      .join('|')
  )
}

test.for([
  ['a break next to a tag or at the edge', '<p>\n  共\n  <b>1</b>\n  件\n</p>', '共|1|件'],
  ['a break in a text, and next to a value', '<p>一 二\n  三 {{ four }}\n  五</p>', '一 二 三 |four| 五'],
  ['a blank that is meant', '<p>\n  合计&nbsp;\n  <b>1</b>\n</p>', '合计\u00a0|1'],
])('%s', ([, template, texts]) => expect(textsOf(template!)).toBe(texts))
