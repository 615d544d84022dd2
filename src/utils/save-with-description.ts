import { setClipboardData } from './clipboard'
import { saveImages } from './save-media'

/** Saves an item's pictures to the album and copies its description. Resolves with the number of failed pictures. */
export async function saveWithDescription(pictures: string[], description: string) {
  const failed = pictures.length - (await saveImages(pictures)).length
  if (failed < pictures.length) {
    await setClipboardData(
      description,
      `${failed ? `${failed}张图片下载失败` : '商品已下载成功'}\n商品描述已复制到剪切板`,
    )
  }
  return failed
}
