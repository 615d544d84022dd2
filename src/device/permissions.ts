import { showModal } from '@/shell'
import { inContainer } from './container'
import { system } from './system'

const PHOTOS = '为了使用摄像头或从相册中选择图片进行商品图片上传、二维码识别请统一我们获取相机和储存权限'
/** The explanations that Android users see before the system asks them. */
const explanations = {
  CAMERA: ['相机权限说明', PHOTOS],
  CAMERA_EXTERNAL_STORAGE: ['相机/相册权限说明', PHOTOS],
  EXTERNAL_STORAGE: ['相册权限说明', PHOTOS],
  BLUETOOTH: ['蓝牙/定位权限说明', '为了使用蓝牙打印机打印商品标签请统一我们获取蓝牙和定位权限'],
} as const
type PermissionKind = keyof typeof explanations

/** Each plug-in knows the permissions that it needs. The album needs none: the phone's own picker opens it. */
async function statesOf(kind: PermissionKind, ask: boolean): Promise<string[]> {
  if (kind === 'EXTERNAL_STORAGE') return ['granted']
  if (kind === 'BLUETOOTH') {
    const { labelPrinterPlugin } = await import('./label-printer')
    return Object.values(await (ask ? labelPrinterPlugin.requestPermissions() : labelPrinterPlugin.checkPermissions()))
  }
  const { Camera } = await import('@capacitor/camera')
  return [(await (ask ? Camera.requestPermissions({ permissions: ['camera'] }) : Camera.checkPermissions())).camera]
}

function explain(kind: PermissionKind) {
  const note = document.createElement('div')
  note.className = 'permission-note'
  note.style.cssText = 'position:fixed;inset:0;z-index:var(--layer-system);background:rgba(0,0,0,0.2)'
  const card = document.createElement('div')
  card.style.cssText =
    'margin:calc(30px + env(safe-area-inset-top)) 5% 0;padding:10px 3%;border-radius:5px;background:#fff;color:#656563;font-size:14px'
  const title = document.createElement('div')
  title.style.cssText = 'margin-bottom:5px;color:#000;font-size:16px'
  const [heading, text] = explanations[kind]
  title.textContent = heading
  card.append(title, text)
  note.append(card)
  document.body.append(note)
  return () => note.remove()
}

/** The phone's settings of this app. */
export async function openSetting(): Promise<void> {
  if (!inContainer()) throw new Error('a browser has settings of its own')
  const { AndroidSettings, IOSSettings, NativeSettings } = await import('capacitor-native-settings')
  const { status } = await NativeSettings.open({
    optionAndroid: AndroidSettings.ApplicationDetails,
    optionIOS: IOSSettings.App,
  })
  if (!status) throw new Error('the settings could not be opened')
}

/**
 * Has to be awaited before the camera, the album or Bluetooth is used: 1 if the app can go on, 2 if the user has
 * refused for good. Always 1 on iPhones and in browsers, which ask by themselves at the first use.
 */
export async function permissionCheck(kind: PermissionKind): Promise<1 | 2> {
  if (!inContainer() || system.platform !== 'android') return 1
  let states: string[]
  let close = () => {}
  try {
    if (!(await statesOf(kind, false)).includes('prompt')) return 1 // the user has decided before
    close = explain(kind)
    await new Promise((done) => setTimeout(done, 1000))
    states = await statesOf(kind, true)
  } catch (error) {
    console.error(error)
    return 1 // if the permission is missing, the next step fails and tells the user
  } finally {
    close()
  }
  if (!states.includes('denied')) return 1
  void showModal({
    title: '提示',
    content: '操作权限已被拒绝，请手动前往设置',
    confirmText: '立即设置',
    cancelText: '取消',
  })
    .then((confirmed) => (confirmed ? openSetting() : undefined))
    .catch(console.error)
  return 2
}

/**
 * Whether the user lets the app use the camera. After a refusal he is asked again as long as the system allows that;
 * before the first use the answer is yes, because iPhones ask when the camera opens.
 */
export async function mayUseCamera(): Promise<boolean> {
  const [state] = await statesOf('CAMERA', false)
  return state === 'granted' || state === 'prompt' || (await statesOf('CAMERA', true))[0] === 'granted'
}
