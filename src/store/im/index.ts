import { StorageTypes } from '@/configs/storage-keys'
import { storage } from '@/device/storage'
import { defineStore } from '../define'
import { useUserStore } from '../user'
import { noProfile, useImState } from './state'

/** The chat between dealers. */
export const useImStore = defineStore(() =>
  Object.assign(useImState(), {
    /** Begins the chat, or what of it has failed before. Its scripts come only for who takes part. */
    async init() {
      if (useUserStore().hasPermission('peer_group')) await (await import('./work')).init()
    },
    /** The next user of this phone has a profile and a token of his own: these go first, whatever becomes of the connection. */
    async logout() {
      const im = useImState()
      const connected = im.token
      Object.assign(im, {
        connectState: 0,
        unread: 0,
        superUnRead: 0,
        token: '',
        bannedInfo: undefined,
        userDetail: noProfile(),
      })
      for (const key of [
        StorageTypes.VNX_CHAT_TOKEN,
        StorageTypes.VNX_CONVERSATION_LATEST,
        StorageTypes.VNX_CONVERSATION_SELF,
      ])
        storage.removeStorage(key).catch(console.error)
      if (connected) await (await import('./work')).disconnect()
    },
  }),
)
