/*
 * Runs sample texts through the rule lists and the password pattern. Each case gives texts that
 * hold and texts that fail; both go through the rules together, and exactly the first list must
 * come back, in its order. So a wrong verdict on either side shows up as the text that is missing
 * or too many.
 */
import { expect, test } from 'vitest'
import { type FormRule, VnxRegex, blankRule, emojiRule, mobileRule, sfRule } from './rules'

const cases: [string, FormRule[], { holds: string[]; fails: string[] }][] = [
  [
    'no emoji',
    emojiRule,
    { holds: ['Cartier™ 卡地亚 #7 (95新) ★', '𠮷野家®'], fails: ['包包👜', '☺️', '🇨🇳', '3️⃣', '👩‍💼'] },
  ],
  ['not only blanks', blankRule, { holds: [' a '], fails: ['  ', '\u3000\n'] }],
  [
    'mobile number',
    mobileRule,
    {
      holds: ['13800138000', '090-1234-5678', '08012345678'],
      fails: ['1380013800', '138001380000', '12800138000', '021-62345678'],
    },
  ],
  [
    'SF waybill',
    sfRule,
    {
      holds: ['SF1234567890123', 'sf123456789012', '123456789012'],
      fails: ['SF12345', 'YT1234567890123', '12345678901'],
    },
  ],
]
test.each(cases)('%s', (_, rules, { holds, fails }) => {
  // A text passes when no rule in the list refuses it.
  const passes = (text: string) => rules.every(({ validate }) => validate(text))
  expect([...holds, ...fails].filter(passes)).toEqual(holds)
})

test('a password has small and capital letters and digits, and at most 20 characters', () => {
  // "Ab1" and 17 letters make 20 characters, the longest that holds; with 18 it is 21. The blank
  // and 中 lie outside the range from "!" to "~".
  const passwords = [
    'Abcdef12',
    'Abc_12!@',
    'abcdef12',
    'ABCDEF12',
    'Abcdefgh',
    `Ab1${'x'.repeat(17)}`,
    `Ab1${'x'.repeat(18)}`,
    'Abc 123',
    'Abc123中',
  ]
  expect(passwords.filter((text) => VnxRegex.password.test(text))).toEqual([
    'Abcdef12',
    'Abc_12!@',
    `Ab1${'x'.repeat(17)}`,
  ])
})
