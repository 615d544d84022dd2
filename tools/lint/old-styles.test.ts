import { expect, test } from 'vitest'
import { findLacking } from './old-styles.mjs'

test.each([
  ['.a:not(:has(> b)) { left: 0 }', ':has'],
  ['.a :deep(.b):hover::before, :slotted(p) { left: 0 }'],
  ['.a { --end: calc(50cqh - 24px) }', 'cqh'],
  ['.a { width: min(10rpx, 2em, 1lh) }', 'lh'],
  ['.a { transition: left 0.3s linear(0, 1) }', 'linear'],
  ['.a { rotate: 9deg }', 'rotate'],
  ['.a { never-heard-of: 1px }', 'never-heard-of'],
  ['@container (height > 4px) { .a { left: 0 } }', '@container'],
  ['@starting-style { .a { left: 0 } }', '@starting-style'],
  // The build translates these.
  ['.a { user-select: none; & .b { mask: linear-gradient(red, #000); color: oklch(0.5 0.1 20) } }'],
  ['@media (width > 4px) { .a { inset-inline: 0 } }'],
  // A known value stays for those who don't know the second one, unless the build drops it.
  ['.a { height: 100vh; height: 100dvh }'],
  ['.a { overflow: hidden; overflow: clip }', 'overflow: clip'],
  ['@supports (overflow: clip) { .a { overflow: clip } }'],
  ['.a { background: url("data:a,3cqh:has(") } .b { content: "1lh" }'],
])('%s', (css, ...lacking) => {
  expect(findLacking(css).map(({ name }) => name)).toEqual(lacking)
})

test('each is found at its own line', () => {
  const css = '\n.a {\n  left: 0;\n  translate: 0 1px;\n}\n.b {\n  .c:has(d) {\n    top: 1dvh;\n  }\n}'
  expect(findLacking(css)).toEqual([
    { name: 'translate', line: 4 },
    { name: ':has', line: 7 },
    { name: 'dvh', line: 8 },
  ])
})
