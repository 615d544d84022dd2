import { ref } from 'vue'
import { removeLocalFile } from '@/device/files'
import { recompressImage } from '@/device/images'
import { commonService } from '@/services/common'
import { goodService } from '@/services/good'
import { hideToast, showToast } from '@/utils/toast'

/** Finds goods that look like a photo. `changed` runs whenever the list has to be asked anew. */
export function usePhotoSearch(changed: () => unknown) {
  /** The photo that is searched for, and the numbers of the goods that look like it. */
  const photo = ref('')
  let numbers: string[] = []

  async function run(shown: string, find: () => Promise<string>) {
    photo.value = shown
    showToast({ type: 'loading', message: '识别中' })
    try {
      const imgUrl = await find()
      const { code, data } = await goodService.getLikedProducts({ imgUrl })
      if (code !== 200) throw new Error(`the photo search was answered with ${code}`)
      if (photo.value !== shown) return // closed meanwhile
      photo.value = imgUrl
      numbers = (data?.list ?? []).map(({ productNo }) => productNo)
      hideToast()
    } catch (error) {
      console.error(error)
      if (photo.value !== shown) return
      photo.value = ''
      numbers = []
      showToast({ message: '识图失败，请重试' })
    }
    void changed()
  }

  async function upload(path: string) {
    const small = await recompressImage(path)
    try {
      const { code, data } = await commonService.uploadFile(small)
      if (code !== 200 || !data) throw new Error(`the upload was answered with ${code}`)
      return data
    } finally {
      removeLocalFile(small)
    }
  }

  return {
    photo,
    query: () => ({ productShowCode: numbers, isUseImg: photo.value ? (1 as const) : (2 as const) }),
    async searchFile(path: string) {
      await run(path, () => upload(path))
      removeLocalFile(path)
    },
    searchAddress: (address: string) => run(address, async () => address),
    close() {
      hideToast()
      photo.value = ''
      numbers = []
      void changed()
    },
  }
}
