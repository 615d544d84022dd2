import { ref } from 'vue'
import { appConfig } from '@/configs'
import { copyText } from '@/device/clipboard'
import { removeLocalFile } from '@/device/files'
import { PICTURES_READY } from '@/device/share'
import { shareModule } from '@/device/share-module'
import { system } from '@/device/system'
import type { WholeGood } from '@/models/good/product-param'
import { type ProductBase, isRecycled, picturesOf } from '@/models/good/record'
import { openForAnswer } from '@/shell'
import { bind7NiuFormat, get7NiuThumbnail } from '@/utils/image-address'
import { oneAtATime } from '@/utils/one-at-a-time'
import { saveImages, saveVideos } from '@/utils/save-media'
import { saveWithDescription } from '@/utils/save-with-description'
import { fetchPictures, shareAndDrop } from '@/utils/share-pictures'
import { showToast } from '@/utils/toast'
import { shareCard } from '@/utils/wechat'
import { type Channel, openChannel } from './channels'
import type { ShareWay } from './components/share-drawer.vue'

type Good = Pick<WholeGood, 'details' | 'base'>
/** An action gets the item as it was when the user tapped. */
type Action = (good: Good) => unknown

const textOf = ({ marketDescription, overview }: ProductBase) => marketDescription || overview || ''

const sources = [
  { id: 1, name: '商品图片' },
  { id: 2, name: '对外展示图' },
]
/**
 * The pictures to share, of the set that the user chooses if `hasChoice`, otherwise the shop's own. Says so if the set
 * is empty.
 */
async function choosePictures({ imgUrlList, showimgUrlList }: ProductBase, hasChoice: boolean) {
  const source = hasChoice
    ? await openForAnswer('pages/modal/simple-picker', { props: { title: '选择', dataSource: sources } })
    : 1
  if (!source) return []
  const pictures = picturesOf(source === 2 ? showimgUrlList : imgUrlList)
  if (!pictures.length) showToast({ message: source === 2 ? '暂无对外展示图' : '暂无商品图片' })
  return pictures
}

/**
 * Copies the text, so that the user can paste it in the other app. The returned function reports the success once that
 * app is open; there is none if the browser wanted another tap and the user didn't want to share any more.
 */
async function copyForSharing(text: string) {
  const isCopied = text ? await copyText(text, PICTURES_READY).catch(console.error) : undefined
  if (isCopied === false) return
  const message = isCopied ? '商品已分享成功\n商品描述已复制到剪切板' : '商品已分享成功'
  return () => showToast({ message })
}

async function shareBySheet(pictures: string[], text: string) {
  const files = await fetchPictures(pictures, { message: '下载中', compress: true, all: true })
  if (!files.length) return showToast({ message: '图片下载失败，请重试' })
  const tellSuccess = await copyForSharing(text)
  if (tellSuccess) await shareAndDrop(files, tellSuccess)
  else files.forEach(removeLocalFile)
}

/** Shares pictures by way of the phone's album, from which the album app (微商相册) takes them on Android. */
async function shareToWsxc(pictures: string[], text: string) {
  if (system.platform !== 'android') return shareBySheet(pictures, text)
  const urls = await saveImages(pictures)
  if (!urls.length) return
  const tellSuccess = await copyForSharing(text)
  if (!tellSuccess) return
  const { wsxcPackageName: packageName } = appConfig
  if (!(await shareModule.isAppInstall({ packageName })).value)
    return showToast({ message: '未安装微商相册，请安装后分享' })
  await shareModule.shareTargetApp({ packageName, urls })
  tellSuccess()
}

const sharePictures =
  (atMost: number, share: typeof shareBySheet): Action =>
  async ({ base }) => {
    const pictures = await choosePictures(base, base.isExternalShow === 1)
    if (pictures.length) await share(pictures.slice(0, atMost), textOf(base))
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

/** Sends the customer a card on which he confirms the price in the shop's mini-program. */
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
export function useGoodShare(loadedGood: () => Good | undefined) {
  const sharing = ref(false)
  const busy = ref(false)

  const once = (action: Action) =>
    oneAtATime(async () => {
      const good = loadedGood()
      if (good) await action(good)
    }, busy)
  const closingDrawer = (action: Action) =>
    once((good) => {
      sharing.value = false
      return action(good)
    })
  /** The drawer stays open below the channel's page. */
  const channel = (name: Channel) => once(({ details }) => openChannel(name, details))

  const ways: Record<ShareWay | 'close', () => unknown> = {
    close: () => (sharing.value = false),
    'save-image': closingDrawer(downloadPictures),
    'save-video': closingDrawer(downloadVideos),
    'share-wechat': closingDrawer(sharePictures(9, shareBySheet)),
    'share-pyq': closingDrawer(sharePictures(1, shareBySheet)),
    'share-wsxc': closingDrawer(sharePictures(9, shareToWsxc)),
    douyin: channel('douyin'),
    kuaishou: channel('kuaishou'),
    '95fen': channel('95fen'),
    feiyu: channel('feiyu'),
    xianyu: channel('xianyu'),
  }
  return { sharing, ways, sharePriceCard: once(askForPrice) }
}
