import { StorageTypes, chatCopies } from '@/configs/storage-keys'
import { storage } from '@/device/storage'
import { defineStore } from '../define'
import { useUserStore } from '../user'
import { noProfile, useImState } from './state'

/** The chat between dealers. */
export const useImStore = defineStore(() =>
  Object.assign(useImState(), {
    /** Starts the chat, and retries what has failed before. Its scripts load only for users who take part. */
    async init() {
      if (useUserStore().hasPermission('peer_group')) await (await import('./work')).init()
    },
    /**
     * Removes the user's chat profile and token, then disconnects. Even if that fails, the next user can't get them.
     */
    async logout() {
      const im = useImState()
      const connected = im.token
      Object.assign(im, {
        connectState: 0,
        unread: 0,
        superUnRead: 0,
        reads: {},
        token: '',
        bannedInfo: undefined,
        userDetail: noProfile(),
      })
      for (const key of chatCopies) storage.removeStorage(StorageTypes[key]).catch(console.error)
      if (connected) await (await import('./work')).disconnect()
    },
  }),
)
