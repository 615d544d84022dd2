import type { ChatUser } from '@/models/chat'
import type { ChatImageHit, ChatImageSearch } from '@/models/check-market'
import { type Operations, refuse } from '../operations.ts'
import type { Employee } from '../store/organisation.ts'
import { shownIn } from '../store/photos.ts'
import type { World } from '../store/world.ts'
import { day } from '../time.ts'

const profileOf = ({ userId, userName, userLogo, mobile, chats }: Employee): ChatUser =>
  ({ userId, userName, portraitUri: userLogo, mobileNo: chats ? mobile : '' })
const member = (world: World, userId: string) => world.findUser((user) => user.userId === userId)?.user ?? refuse('未找到该用户')

export const operations: Operations = {
  '/IM/api/User/GetUserInfo': ({ userId }: { userId?: string }, { world, user }) => profileOf(userId ? member(world, userId) : user),

  '/IM/api/HistoryMessage/SearchAliCloudImages': ({ imgUrl, KeyWords, keyWords = KeyWords, startTime, endTime }: ChatImageSearch, { world }) => {
    const shown = shownIn(world, imgUrl)
    const within = (time: number) => day(time) >= startTime && day(time) <= endTime
    return world.groupPictures
      .filter(({ url, text, time }) => shown(url, 1) && within(time) && text.includes(keyWords?.trim() ?? ''))
      .map(({ id, userId, url, time }): ChatImageHit => {
        const { userName, portraitUri } = profileOf(member(world, userId))
        return { imgUrl: url, userId, userName, portraitUri, msgTimestamp: time, msgUid: id }
      })
  },
}
