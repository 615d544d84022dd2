import { type MaybeRefOrGetter, ref, toValue } from 'vue'
import { appConfig } from '@/configs'
import { copyText } from '@/device/clipboard'
import { shareModule } from '@/device/share-module'
import { system } from '@/device/system'
import { type ProductBase, type ProductDetails, isRecycled, picturesOf } from '@/models/good/record'
import { openForAnswer, showSystemToast } from '@/shell'
import { bind7NiuFormat, get7NiuThumbnail } from '@/utils/image-address'
import { saveImages, saveVideos } from '@/utils/save-media'
import { saveWithDescription } from '@/utils/save-with-description'
import { fetchPictures, shareAndDrop } from '@/utils/share-pictures'
import { showToast } from '@/utils/toast'
import { shareCard } from '@/utils/wechat'
import { type Channel, openChannel } from './channels'
import type { ShareWay } from './components/share-drawer.vue'

/** The item as it was at the tap. */
interface Good {
  details: ProductDetails
  base: ProductBase
}
type Action = (good: Good) => unknown

const textOf = ({ marketDescription, overview }: ProductBase) => marketDescription || overview || ''

const sources = [
  { id: 1, name: '商品图片' },
  { id: 2, name: '对外展示图' },
]
/** The pictures of the set that the user chooses. None: there is no choice or no picture, and the user knows. */
async function choosePictures({ imgUrlList, showimgUrlList }: ProductBase, ask: boolean) {
  const source = ask
    ? await openForAnswer('pages/modal/simple-picker', { props: { title: '选择', dataSource: sources } })
    : 1
  if (!source) return []
  const pictures = picturesOf(source === 2 ? showimgUrlList : imgUrlList)
  if (!pictures.length) showToast({ message: source === 2 ? '暂无对外展示图' : '暂无商品图片' })
  return pictures
}

/** Copies the text, to be pasted in the other app. Resolves with what tells the user once that app opens. */
async function copied(text: string) {
  const done = await copyText(text).then(() => true, console.error)
  return () => showSystemToast(done ? '商品已分享成功\n商品描述已复制到剪切板' : '商品已分享成功')
}

async function shareBySheet(pictures: string[], text: string) {
  const files = await fetchPictures(pictures, { message: '下载中', compress: true, all: true })
  if (!files.length) return showToast({ message: '图片下载失败，请重试' })
  await shareAndDrop(files, await copied(text))
}

/** On Android the album app (微商相册) takes pictures from the phone's album. */
async function shareToWsxc(pictures: string[], text: string) {
  if (system.platform !== 'android') return shareBySheet(pictures, text)
  const urls = await saveImages(pictures)
  if (!urls.length) return
  const tell = await copied(text)
  const { wsxcPackageName: packageName } = appConfig
  if (!(await shareModule.isAppInstall({ packageName })).value)
    return showToast({ message: '未安装微商相册，请安装后分享' })
  await shareModule.shareTargetApp({ packageName, urls })
  tell()
}

const sharePictures =
  (most: number, share: typeof shareBySheet): Action =>
  async ({ base }) => {
    const pictures = await choosePictures(base, base.isExternalShow === 1)
    if (pictures.length) await share(pictures.slice(0, most), textOf(base))
  }

async function downloadPictures({ base }: Good) {
  const pictures = await choosePictures(base, true)
  if (pictures.length) await saveWithDescription(pictures, textOf(base))
}

async function downloadVideos({ base: { imgUrlList, showimgUrlList } }: Good) {
  const videos = [imgUrlList ?? [], showimgUrlList ?? []].flat().filter(({ type }) => type === 3)
  if (videos.length) await saveVideos(videos.map(({ url }) => url))
  else showToast({ message: '该商品暂无视频' })
}

/** A card for the chat with the customer, who confirms the price in the firm's mini-program. */
function askForPrice({ details: { name, productId, imgUrlList }, base: { source } }: Good) {
  const page = isRecycled(source?.id) ? '/pages/recycles/show/show' : '/pages/consigns/show/show'
  return shareCard({
    title: name,
    picture: bind7NiuFormat(get7NiuThumbnail(picturesOf(imgUrlList)[0] ?? '', { width: 750, height: 400 })),
    id: appConfig.lumeaWechatMpId,
    path: `${page}?id=${productId}&from=vnxapp`,
    url: appConfig.lumeaWebUrl,
  })
}

/**
 * Passes one item on. The page places the drawer, `<ShareDrawer :visible="sharing" v-on="ways" />`, and opens it
 * by setting `sharing`; `sharePriceCard` asks the customer to confirm the price.
 */
export function useGoodShare(
  details: MaybeRefOrGetter<ProductDetails | undefined>,
  base: MaybeRefOrGetter<ProductBase | undefined>,
) {
  const sharing = ref(false)
  let busy = false

  const once = (action: Action) => async () => {
    const good = { details: toValue(details), base: toValue(base) }
    if (busy || !good.details || !good.base) return
    busy = true
    try {
      await action(good as Good)
    } catch (error) {
      console.error(error)
    } finally {
      busy = false
    }
  }
  const closing = (action: Action) =>
    once((good) => {
      sharing.value = false
      return action(good)
    })
  /** The drawer stays open below the channel's page. */
  const channel = (name: Channel) => once(({ details }) => openChannel(name, details))

  const ways: Record<ShareWay | 'close', () => unknown> = {
    close: () => (sharing.value = false),
    'save-image': closing(downloadPictures),
    'save-video': closing(downloadVideos),
    'share-wechat': closing(sharePictures(9, shareBySheet)),
    'share-pyq': closing(sharePictures(1, shareBySheet)),
    'share-wsxc': closing(sharePictures(9, shareToWsxc)),
    douyin: channel('douyin'),
    kuaishou: channel('kuaishou'),
    '95fen': channel('95fen'),
    feiyu: channel('feiyu'),
    xianyu: channel('xianyu'),
  }
  return { sharing, ways, sharePriceCard: once(askForPrice) }
}
