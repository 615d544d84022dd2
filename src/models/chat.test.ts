/*
 * Checks how messages merge into one list, which actions a long press offers, and how words and
 * times are made fit to show. Each case starts from a complete text message and names only what
 * differs. The cases on time set the zone before the call and put it back afterwards, since the
 * results depend on where the phone is.
 */
import { expect, test, vi } from 'vitest'
import { type VnxMessage, actionsOn, formatTime, joined, lineOf, memberOf, phoneTime, wordsOf } from './chat'

/**
 * The number also serves as name, text and time, so messages stand in the order of their numbers
 * unless `rest`, spread last, says otherwise.
 */
const message = (messageId: number, rest: Partial<VnxMessage> = {}): VnxMessage => ({
  messageId,
  messageUId: `M${messageId}`,
  conversationType: 10,
  targetId: 'group',
  senderUserId: '1',
  messageType: 'text',
  text: String(messageId),
  sentTime: messageId,
  sentStatus: 'sent',
  ...rest,
})

test("a message that comes again stands once, as it is by now; the server's times order all", () => {
  const list = [message(1), message(3, { sentStatus: 'sending', local: 'blob:3' })]
  // Message 3 gets the time 9 and so moves behind 4.
  const now = joined(list, [message(2), message(1, { messageType: 'recall' }), message(3, { sentTime: 9 }), message(4)])
  expect(now.map(({ messageId, messageType }) => [messageId, messageType])).toEqual([
    [1, 'recall'],
    [2, 'text'],
    [4, 'text'],
    [3, 'text'],
  ])
  // The newer copy has no `local`, yet the picture's place on the phone must survive the merge.
  expect(now.at(-1)).toMatchObject({ sentStatus: 'sent', local: 'blob:3' })
  // A late report of failure doesn't undo what was sent already.
  expect(joined(now, [message(3, { sentStatus: 'failed' })]).at(-1)!.sentStatus).toBe('sent')
})

test("the server's name tells messages apart, the phone's number only those that have none yet", () => {
  const waiting = message(5, { messageUId: '', sentStatus: 'sending' })
  const sent = joined([waiting], [message(5)])
  // Both have the number 0, so only `messageUId` can tell them apart: M5 meets the entry sent as
  // number 5, M6 is added.
  const fromServer = [message(0, { messageUId: 'M5' }), message(0, { messageUId: 'M6', sentTime: 6 })]
  expect(joined(sent, fromServer).map(({ messageUId }) => messageUId)).toEqual(['M5', 'M6'])
})

// The sender's limit is 120 seconds, so 119 still offers the rollback and 121 doesn't. A manager
// has no limit, but takes back messages in a group only.
test.each([
  ['own, just sent', { messageType: 'text' }, { isSelf: true }, 119, ['copy', 'rollback']],
  ['own, too old', { messageType: 'text' }, { isSelf: true }, 121, ['copy']],
  ['a picture of somebody', { messageType: 'image' }, {}, 1, []],
  ['the same for a manager', { messageType: 'image' }, { manages: true }, 9999, ['ban', 'rollback']],
  ['the same between two', { messageType: 'image' }, { manages: true, isGroup: false }, 9999, ['ban']],
  ['a picture with words', { messageType: 'image', extra: '{"text":"求细节"}' }, {}, 1, ['copy']],
] as const)('a long press on %s', (_, kind, who, seconds, offered) => {
  const place = { isSelf: false, manages: false, isGroup: true, ...who }
  // The message was sent at 0, so the time passed as now is also its age.
  expect(actionsOn(message(0, kind), place, seconds * 1000)).toEqual(offered)
})

test.each([
  [{ messageType: 'text', text: '在吗' }, '在吗'],
  [{ messageType: 'image', extra: '{"text":"求细节"}' }, '[图文消息]'],
  [{ messageType: 'image', extra: 'no json' }, '[图片消息]'],
  [{ messageType: 'recall', text: '在吗' }, '撤回了一条消息'],
] as const)('%o reads %s', (one, line) => expect(lineOf(message(1, one))).toBe(line))

test('marks that would turn round what stands behind them are taken out of all that a message says', () => {
  const turned = '\u202e在吗\u2069'
  const extra = JSON.stringify({ text: turned })
  expect(wordsOf(message(1, { text: turned }))).toBe('在吗')
  expect(lineOf(message(1, { text: turned }))).toBe('在吗')
  expect(wordsOf(message(1, { messageType: 'image', extra }))).toBe('在吗')
  // The mark is written as a JSON escape here and exists only after parsing, so it has to be
  // removed from the parsed values.
  expect(memberOf({ text: '{"userName":"\\u202e吕岚"}' })).toEqual({ userName: '吕岚' })
})

test.each([
  [{ text: 5 }, '5'],
  [{ text: null }, ''],
  [{ messageType: 'image', extra: '{"text":5}' }, '5'],
  [{ messageType: 'image', extra: '{"text":{}}' }, ''],
])('%o, which no phone of ours sends, can be read', (one, words) =>
  expect(wordsOf(message(1, one as unknown as VnxMessage))).toBe(words),
)

// It is 12:00 UTC on May 3. 17:00 UTC on the day before is still May 2 in Paris, which gives the
// date, but 15:30 UTC is already 00:30 of May 3 in Tokyo, which gives the clock time.
test.each([
  ['Europe/Paris', '2026-05-03T07:05Z', '09:05'],
  ['Asia/Tokyo', '2026-05-03T07:05Z', '16:05'],
  ['Europe/Paris', '2026-05-02T17:00Z', '05/02'], // today in the shops
  ['Asia/Tokyo', '2026-05-02T15:30Z', '00:30'], // yesterday in the shops
  ['Europe/Paris', '2025-12-31T17:00Z', '2025/12/31'],
  ['Europe/Paris', '', ''],
])('on a phone in %s, a message of %s is from %s', (place, sent, text) => {
  vi.stubEnv('TZ', place)
  expect(formatTime(Date.parse(sent), Date.parse('2026-05-03T12:00Z'))).toBe(text)
  vi.unstubAllEnvs()
})

// Only a text with a clock time is moved to the phone's zone: 3:00 becomes 20:00 of the day
// before, seven hours earlier.
test.each([
  ['2026/1/5 3:00:00', '2026-01-04 20:00:00'],
  ['2026-01-05', '2026-01-05 00:00:00'],
  ['即日起', '即日起'],
])("the server's %s is %s in Paris", (text, time) => {
  vi.stubEnv('TZ', 'Europe/Paris')
  expect(phoneTime(text)).toBe(time)
  vi.unstubAllEnvs()
})
