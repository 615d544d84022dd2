import { onBeforeUnmount, onMounted, reactive, ref, shallowRef } from 'vue'
import { pictureOfRecord } from '@/models/chat'
import type { PreviewImageItem } from '@/models/check-market'
import { useImStore } from '@/store/im'
import { findPictures } from './pictures'

const PAGE = 20
const NEAR = 4
const LATER = 500

export interface ShownPictures {
  urls: PreviewImageItem[]
  /** The index of the picture that was tapped. */
  current?: number
  /** Where the pictures come from, if not from a chat: the group's gallery, or the messages around a picture. */
  from?: 'gallery' | 'context'
  /** The conversation, and the words that it was searched for. */
  targetId?: string
  keyWords?: string
}

/**
 * The pictures in the viewer. Those of a chat run from old to new and grow at both ends; those of the gallery have the
 * latest first and grow at the end; those around a message are complete.
 */
export function useGrowingPictures({ urls, current: first = 0, from, targetId = '', keyWords }: ShownPictures) {
  const pictures = shallowRef(urls)
  const current = ref(first)
  const im = useImStore()
  const ends = reactive({
    before: { complete: !!from, loading: false },
    after: { complete: from === 'context', loading: false },
  })

  async function grow(side: keyof typeof ends) {
    const end = ends[side]
    const edge = pictures.value.at(side === 'before' ? 0 : -1)
    if (end.complete || end.loading || !edge?.sentTime) return
    end.loading = true
    try {
      const { code, data } = await findPictures({
        targetId,
        keyWords,
        time: edge.sentTime,
        count: PAGE,
        newer: side === 'after' && !from,
      })
      if (code !== 200 || !data) return
      const newPictures = (data.list ?? []).map((record) => pictureOfRecord(record, im.channelUsers[record.userId]))
      end.complete = newPictures.length < PAGE
      if (side === 'after') return void (pictures.value = [...pictures.value, ...newPictures])
      pictures.value = [...newPictures.reverse(), ...pictures.value]
      current.value += newPictures.length
    } catch (error) {
      console.error(error) // the next touch tries again
    } finally {
      end.loading = false
    }
  }

  function growNear() {
    if (current.value < NEAR) void grow('before')
    if (current.value >= pictures.value.length - NEAR) void grow('after')
  }

  let timer: ReturnType<typeof setTimeout>
  onMounted(() => {
    if (!from) timer = setTimeout(growNear, LATER)
  })
  onBeforeUnmount(() => clearTimeout(timer))

  return {
    pictures,
    current,
    /** Loads further pictures near the end of the loaded ones; tries again after a failure. */
    growNear,
    show(index: number) {
      current.value = index
      growNear()
    },
  }
}
