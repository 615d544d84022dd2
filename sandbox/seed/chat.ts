import { ConversationType, SuperTargetId } from '@/models/chat'
import { pictureOf, styles } from '../constants/styles.ts'
import { type Sent, markRead, post, uidOf } from '../store/chat.ts'
import type { Employee } from '../store/organisation.ts'
import type { World } from '../store/world.ts'
import { dice } from './random.ts'

const MINUTE = 60_000
const HOUR = 60 * MINUTE

/** Texts for pictures and private messages. */
const notes = ['95新 全套 急出', '现货 可小刀', '求同款，价格好说', '刚收的，带购买小票', '98新 只差防尘袋', '']
const words = [
  '有没有 Kelly 28 金扣的，客户在店里等',
  '收一只 Datejust 36，要带保卡',
  '今天到了一批老花，感兴趣的私聊',
  '这款最近行情怎么样？',
  '谁家有 Lady Dior 五格现货',
  '18K 手镯 17 号还有吗',
  '已经出掉了，谢谢各位',
]
const bags = styles.filter(({ categoryID }) => categoryID === 1)
const texts = (message: object) => JSON.stringify({ width: 800, height: 800, ...message })

/** Three months of messages in the group and a private chat, with pictures of most bags and many of one. */
export function seedChat(world: World, [boss, peer, jeweller]: [Employee, Employee, Employee]) {
  const join = (user: Employee, sex: 'female' | 'male', responsible: string, wechatQrCodeUrl = '') =>
    void (user.chat = {
      userName: user.userName,
      portraitUri: `/static/images/head/default-head-${sex}.png`,
      mobileNo: user.mobile,
      responsible,
      wechatQrCodeUrl,
    })
  join(boss, 'female', '箱包、腕表买手')
  join(peer, 'male', '负责中古箱包', '/storage/codes/zhenxuan-bags.png')
  join(jeweller, 'male', '负责腕表与钻饰')

  const { pick, whole } = dice('group pictures')
  const pictures = bags.flatMap((style, at) =>
    Array.from({ length: at === 1 ? 8 : at % 3 }, (_, count) =>
      pictureOf(style).replace('/0.', `/${(count + 1) % 4}.`),
    ),
  )
  const times = [Date.now() - 90_000]
  while (times.at(-1)! > Date.now() - 89 * 24 * HOUR) times.push(times.at(-1)! - whole(2, 26) * HOUR)
  for (const [at, time] of [...times.entries()].reverse()) {
    post(world, {
      from: peer.userId,
      to: SuperTargetId,
      type: ConversationType.group,
      kind: 'image',
      remote: pictures[at % pictures.length]!,
      extra: texts({ text: pick(notes) }),
      time,
    })
    if (at % 3 === 1)
      post(world, {
        from: pick([boss, jeweller, jeweller]).userId,
        to: SuperTargetId,
        type: ConversationType.group,
        text: pick(words),
        time: time + whole(1, 50) * MINUTE,
      })
  }
  const group = world.chat.messages
  group[0]!.uid = 'M1' // the others have ids of their time, which nobody knows before
  markRead(world, boss.userId, SuperTargetId, group.at(-7)!.time)
  for (const { userId } of [peer, jeweller]) markRead(world, userId, SuperTargetId, group.at(-1)!.time)

  const talk: [Employee, string][] = [
    [boss, '您好，昨天那只 Classic Flap 还在吗？'],
    [peer, '在的，全套带小票'],
    [boss, '好的，下午让同事过去看'],
  ]
  for (const [at, [from, text]] of talk.entries())
    post(world, {
      from: from.userId,
      to: (from === boss ? peer : boss).userId,
      type: ConversationType.private,
      text,
      time: Date.now() - 50_000 + at * 10_000,
    })
  markRead(world, boss.userId, peer.userId, Date.now())
  markRead(world, peer.userId, boss.userId, Date.now())
}

/** Adds older messages until the group has at least this many. */
export function addMessages({ chat, merchants }: World, count: number) {
  const { pick, whole } = dice('more messages')
  const people = merchants.flatMap(({ employees }) => employees.filter((user) => user.chat))
  const first = chat.messages[0]!.time
  const more = Array.from({ length: Math.max(0, count - chat.messages.length) }, (_, at): Sent => {
    const time = first - (at + 1) * 5 * MINUTE
    const content = whole(0, 2)
      ? { kind: 'text' as const, text: pick(words) }
      : { kind: 'image' as const, text: '', remote: pictureOf(pick(bags)), extra: texts({ text: pick(notes) }) }
    return {
      ...content,
      messageId: time * 1000,
      uid: uidOf(time),
      from: pick(people).userId,
      to: SuperTargetId,
      type: ConversationType.group,
      time,
      changed: time,
    }
  })
  chat.messages.unshift(...more.reverse())
}
