/*
 * Answers the chat requests around the messages themselves: tokens, profiles, lists of members and
 * shops, mutes by managers, and searches of the history for words or pictures. Its state is in
 * `world.chat`, which the chat engine uses too: bans, closed shops, view counts and the daily
 * count of opened profiles. The history, the overview and the list of images all go through
 * searchMessages, which checks the right and returns the latest first; callers reverse that where
 * they need the order of time.
 */
import {
  type ChatHistoryRecord,
  type ChatImageRecord,
  type ChatMember,
  type ChatShopBan,
  ConversationType,
  SuperTargetId,
  SuperUserId,
  exceedCode,
  wordsOf,
} from '@/models/chat'
import type { ChatImageHit } from '@/models/check-market'
import {
  type Sent,
  announce,
  ban,
  banOf,
  findMember,
  membersOf,
  messagesWith,
  placeOf,
  profileOf,
  recall,
  sees,
} from '../store/chat.ts'
import { type Context, Refusal, refuse } from '../store/context.ts'
import { shownIn } from '../store/photos.ts'
import { need } from '../store/rights.ts'
import { chatToken } from '../store/tokens.ts'
import { mentioned } from '../utils/filters.ts'
import { day } from '../utils/time.ts'
import { type Operations, type Paging, paged } from './operations.ts'

const DAY = 86_400_000
/** How many profiles of others a user may see in a day. */
const PROFILES_PER_DAY = 30

const textOf = ({ kind, text, extra }: Sent) => wordsOf({ messageType: kind, text, extra })
/** The words in a picture, which the search also finds. For pictures of the sandbox's goods that is their kind. */
const textInPicture = ({ kind, remote }: Sent) =>
  kind === 'image' ? (/goods\/(\w+)/.exec(remote ?? '')?.[1] ?? '') : ''

/** The messages of a conversation that contain the words, the latest first. */
function searchMessages(context: Context, targetId: string, words?: string) {
  need(context, 'peer_group')
  // Recalled messages and those from SuperUserId are left out. messagesWith lists the oldest
  // first, hence the reversal at the end.
  return messagesWith(context.world, context.user.userId, targetId)
    .filter(
      (sent) => !sent.recalledBy && sent.from !== SuperUserId && mentioned(words, textOf(sent), textInPicture(sent)),
    )
    .toReversed()
}
/**
 * isImageMatch is true when the words aren't in the text, so the hit must come from the picture: a
 * search for 'watch' finds a remote with goods/watch even if the text lacks the word. Without
 * words it is false.
 */
const recordOf = (sent: Sent, words = ''): ChatHistoryRecord => ({
  messageUId: sent.uid,
  sentUserId: sent.from,
  text: textOf(sent),
  imageUrl: sent.remote,
  sentTime: sent.time,
  extra: sent.extra,
  isImageMatch: !!words && !mentioned(words, textOf(sent)),
})
const toMember = ({ world, merchant, user }: Pick<Context, 'world' | 'merchant' | 'user'>): ChatMember => {
  const { userId: userCode, userName: name, ...profile } = profileOf(user)
  return { ...profile, userCode, name, ...banOf(world, { merchant, user }) }
}
function searchMembers(
  context: Context,
  { keyWords, filterMobileNo, ...page }: Paging & { keyWords?: string; filterMobileNo?: boolean },
) {
  need(context, 'peer_group')
  const { world } = context
  // With filterMobileNo only users who have saved a chat profile remain, as the mobile number is
  // stored there. Paging comes after the filters, so count is the number of all matches.
  const people = membersOf(world).filter(
    ({ merchant, user }) =>
      (!filterMobileNo || user.chat) && mentioned(keyWords, profileOf(user).userName, merchant.name),
  )
  const { list, total: count } = paged(people, page)
  return { list: list.map((one) => toMember({ world, ...one })), count }
}

export const operations: Operations = {
  '/IM/api/User/GetUserToken': (_, context) => {
    need(context, 'peer_group')
    return { userToken: chatToken(context) }
  },
  '/IM/api/User/GetUserInfo': ({ userId }, context) => {
    const { world, user } = context
    // One's own profile needs no right and doesn't count towards the day's limit.
    if (!userId || userId === user.userId) return profileOf(user)
    need(context, 'peer_group')
    const profile = profileOf(findMember(world, userId).user)
    const today = day()
    const looked = world.chat.looks.get(user.userId)
    // The first look on a new day starts again at 1. Looks are counted, not people, so opening the
    // same profile twice counts 2.
    const count = looked?.day === today ? looked.count + 1 : 1
    world.chat.looks.set(user.userId, { day: today, count })
    // Looks 1 to 30 pass and the 31st is refused. The new count is already stored by then, and the
    // refusal still carries the profile.
    if (count > PROFILES_PER_DAY) throw new Refusal('', exceedCode, profile)
    return profile
  },
  '/IM/api/User/ModifyUser': ({ portraitUrl, wechatQrCodeUrl, userName, responsible, mobileNo }, { world, user }) => {
    if (!portraitUrl) refuse('请更换为一个非默认头像')
    // A mobile number is a 1 and ten more digits. Names of only spaces count as missing.
    if (!userName?.trim() || !responsible?.trim() || !/^1\d{10}$/.test(mobileNo)) refuse('请填写完整的群聊身份信息')
    // Must be read before the next line sets user.chat, or announce would never be told of a new
    // member.
    const isNew = !user.chat
    user.chat = { userName, portraitUri: portraitUrl, wechatQrCodeUrl, responsible, mobileNo }
    announce(world, profileOf(user), isNew)
  },
  '/IM/api/User/GetUserInfoInDb': ({ userId }, context) => {
    need(context, 'peer_group')
    const { world } = context
    return (userId ? [findMember(world, userId)] : membersOf(world)).map(({ user }) => profileOf(user))
  },
  '/IM/api/User/QueryUserList': (query, context) => searchMembers(context, query),
  '/IM/api/User/GetUserStatus': ({ userCode }, { world }) => banOf(world, findMember(world, userCode)),
  '/IM/api/User/GetUserStatusCount': (_, { world }) => ({
    count: new Set([...world.chat.lines].map(({ userId }) => userId)).size,
  }),
  '/IM/api/User/GetMerchantInfo': ({ userId }, { world }) => {
    const { merchant } = findMember(world, userId)
    return {
      merchantName: merchant.name,
      durationMonths: 7 * world.merchants.indexOf(merchant),
      shopList: merchant.shops.map(({ address }) => ({ address })),
    }
  },
  '/IM/api/User/GetOtherMerchantMemberInGroupList': ({ userId }, context) => {
    need(context, 'peer_group')
    const { world } = context
    const { merchant } = findMember(world, userId)
    return membersOf(world)
      .filter((one) => one.merchant === merchant && one.user.userId !== userId)
      .map(({ user }) => profileOf(user))
  },

  '/IM/api/User/GetShopList': ({ keyWords, ...page }, { world }) => {
    const { list, total } = paged(
      world.merchants.filter(({ name }) => mentioned(keyWords, name)),
      page,
    )
    // `closed` holds the muted shops, so status is true for a shop that isn't muted.
    return {
      list: list.map(({ name, merchantId }): ChatShopBan => ({
        merchantname: name,
        merchantcode: merchantId,
        status: !world.chat.closed.has(merchantId),
      })),
      count: total,
    }
  },
  '/IM/api/User/CloseShop': ({ shopMerchantCode }, context) => {
    need(context, 'peer_group_manager')
    if (shopMerchantCode === context.merchant.merchantId) refuse('不可禁言自己的店铺')
    context.world.chat.closed.add(shopMerchantCode)
  },
  '/IM/api/User/ReOpenShop': ({ shopMerchantCode }, context) => {
    need(context, 'peer_group_manager')
    if (shopMerchantCode === context.merchant.merchantId) refuse('不可解除自己店铺的禁言')
    context.world.chat.closed.delete(shopMerchantCode)
  },
  '/IM/api/AultraGroup/AddUltralGroupUserBanned': ({ userIds, period }, context) => {
    need(context, 'peer_group_manager')
    // Checked before the first mute, so a list with the manager's own id changes nothing.
    if (userIds.includes(context.user.userId)) refuse('不可禁言自己')
    ban(context, userIds, period)
  },
  '/IM/api/AultraGroup/DelUltralGroupUserBanned': ({ userIds }, context) => {
    need(context, 'peer_group_manager')
    if (userIds.includes(context.user.userId)) refuse('不可解除自己的禁言')
    for (const userId of userIds) context.world.chat.bans.delete(userId)
  },
  '/IM/api/AultraGroup/UltralGroupMessageRecall': ({ messageId }, context) => {
    need(context, 'peer_group_manager')
    // Here messageId is compared with the stored uid, and only messages to the group count, so
    // managers can't recall private ones.
    const sent =
      context.world.chat.messages.find(({ uid, type }) => uid === messageId && type === ConversationType.group) ??
      refuse('消息不存在')
    recall(context.world, sent, 'manager')
  },

  '/IM/api/AultraGroup/GetUltralGroupMessageNotice': (_, { world }) => world.chat.notice,
  '/IM/api/AultraGroup/GetCountDonwnInfo': (_, { world }) => ({ openDate: world.chat.openDate }),
  '/IM/api/HistoryMessage/NotifyMessage': (_, { world }) => world.chat.warning,

  '/IM/api/HistoryMessage/Query': ({ targetId, keyWord, ...page }, context) =>
    paged(
      searchMessages(context, targetId, keyWord).filter(({ time }) => time > Date.now() - 30 * DAY),
      page,
    ).list.map((sent) => recordOf(sent, keyWord)),
  '/IM/api/HistoryMessage/MessageOverview': ({ messageId, rank }, context) => {
    const {
      world,
      user: { userId },
    } = context
    const sent =
      world.chat.messages.find((one) => one.uid === messageId && sees(one, userId) && !one.recalledBy) ??
      refuse('消息不存在')
    // Back to oldest first, so that the slice below reads in the order of the conversation.
    const all = searchMessages(context, placeOf(sent, userId)).toReversed()
    const at = all.indexOf(sent)
    // rank is the number of neighbours, half on each side: with rank 10 and the message at 3,
    // places 0 to 8 are returned, three before it and five after. Without Math.max, a negative
    // start would count from the end of the list.
    return all.slice(Math.max(0, at - rank / 2), at + rank / 2 + 1).map((one) => recordOf(one))
  },
  '/IM/api/HistoryMessage/QueryHistoryMessageImage': (
    { targetId, keyWords, includeDays, pageSize, orderbyAscending, pageIndex },
    context,
  ) => {
    const all = searchMessages(context, targetId, keyWords).filter(
      ({ kind, time }) => kind === 'image' && time > Date.now() - includeDays * DAY,
    )
    // pageIndex is compared with message times and isn't a page number. With orderbyAscending the
    // list runs back from the newest picture before that time, and 0 starts at the latest;
    // otherwise it runs forward from the next newer picture.
    const list = orderbyAscending
      ? all.filter(({ time }) => !pageIndex || time < pageIndex)
      : all.filter(({ time }) => time > pageIndex).toReversed()
    return {
      list: list.slice(0, pageSize).map((sent): ChatImageRecord => ({
        id: sent.uid,
        imageUri: sent.remote!,
        content: textOf(sent),
        messageTime: sent.time,
        userId: sent.from,
      })),
    }
  },
  '/IM/api/HistoryMessage/SearchAliCloudImages': (
    { imgUrl, KeyWords, keyWords = KeyWords, startTime, endTime },
    context,
  ) => {
    // The words may come as keyWords or KeyWords; keyWords wins if both are given.
    const { world } = context
    // Compares whole days as text, and both the first and the last day are included.
    const within = (time: number) => day(time) >= startTime && day(time) <= endTime
    const pictures = messagesWith(world, context.user.userId, SuperTargetId)
      .filter(
        (sent) => sent.kind === 'image' && !sent.recalledBy && within(sent.time) && mentioned(keyWords, textOf(sent)),
      )
      .toReversed()
    return shownIn(world, imgUrl, pictures, ({ remote }) => ({ picture: remote, category: 1 })).map(
      ({ uid, from, remote, time }): ChatImageHit => {
        // Name and portrait are looked up now, so a hit shows the sender's present profile.
        const { userName, portraitUri } = profileOf(findMember(world, from).user)
        return { imgUrl: remote!, userId: from, userName, portraitUri, msgTimestamp: time, msgUid: uid }
      },
    )
  },

  '/IM/api/CallBack/UploadUserBehavior': ({ eventName, sourceMessageId }, { world: { chat } }) => {
    // Events of other kinds are ignored. A message without an entry starts from 0, so its first
    // preview gives 1.
    if (eventName === 'chat_stay_preview') chat.views.set(sourceMessageId, (chat.views.get(sourceMessageId) ?? 0) + 1)
  },
  '/IM/api/AultraGroup/GetImageViewCount': ({ messageUid }, { world }) => ({
    viewCount: world.chat.views.get(messageUid) ?? 0,
  }),
}
