import { ref, shallowRef } from 'vue'
import { removeLocalFile } from '@/device/files'
import type { GoodListQuery } from '@/models/good/list'
import { commonService } from '@/services/common'
import { goodService } from '@/services/good'
import { compressImage } from '@/utils/compress-image'
import { hideToast, showToast } from '@/utils/toast'

const noLikeness: Pick<GoodListQuery, 'productShowCode' | 'isUseImg'> = { productShowCode: [], isUseImg: 2 }

/** Searches goods by a photo. `done` is called whenever a search has ended. */
export function usePhotoSearch(done: () => unknown) {
  const photo = ref('')
  /** The list's condition for a search by photo: the numbers of the goods that look like it. */
  const likeness = shallowRef(noLikeness)

  async function run(shown: string, find: () => Promise<string>) {
    photo.value = shown
    showToast({ type: 'loading', message: '识别中' })
    try {
      const imgUrl = await find()
      const { code, data } = await goodService.getLikedProducts({ imgUrl })
      if (code !== 200) throw new Error(`the photo search was answered with ${code}`)
      if (photo.value !== shown) return // the search was closed meanwhile
      photo.value = imgUrl
      likeness.value = { productShowCode: (data?.list ?? []).map(({ productNo }) => productNo), isUseImg: 1 }
      hideToast()
    } catch (error) {
      console.error(error)
      if (photo.value !== shown) return
      photo.value = ''
      likeness.value = noLikeness
      showToast({ message: '识图失败，请重试' })
    }
    void done()
  }

  async function upload(path: string) {
    const small = await compressImage(path)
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
    likeness,
    async searchFile(path: string) {
      await run(path, () => upload(path))
      removeLocalFile(path)
    },
    /** Without a photo over the list the search couldn't be ended, so an item that has none starts no search. */
    async searchAddress(address: string) {
      if (address) await run(address, async () => address)
      else showToast({ message: '请先上传商品图片' })
    },
    close() {
      hideToast()
      photo.value = ''
      likeness.value = noLikeness
      void done()
    },
  }
}
