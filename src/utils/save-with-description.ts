import { setClipboardData } from './clipboard'
import { saveImages } from './save-media'
import { showToast } from './toast'

/** Copies an item's description once its pictures have been saved or shared; `done` says how that went. */
export async function copyDescription(description: string, done: string) {
  if (!description) return showToast({ message: done })
  const offer = { title: done, content: '是否复制商品描述？' }
  await setClipboardData(description, `${done}\n商品描述已复制到剪切板`, offer)
}

/** Saves an item's pictures to the album and copies its description. Resolves with the number of failed pictures. */
export async function saveWithDescription(pictures: string[], description: string) {
  const failed = pictures.length - (await saveImages(pictures)).length
  if (failed < pictures.length)
    await copyDescription(description, failed ? `${failed}张图片下载失败` : '商品已下载成功')
  return failed
}
