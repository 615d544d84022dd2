import { inContainer } from '@/device/container'
import { freshTap } from '@/device/fresh-tap'
import { mayUseCamera, openSetting, permissionCheck } from '@/device/permissions'
import type { PhotoSource } from '@/device/photos'
import { showModal } from '@/shell'

/** Where pictures and videos come from, album or camera; `camera` is what taking a new one is called. */
export const sourcesOf = (camera: string): { id: PhotoSource; name: string }[] => [
  { id: 'album', name: '从手机相册选择' },
  { id: 'camera', name: camera },
]

/** Lets the phone choose them there; `choose` tells whether anything came. */
async function chooseFrom(source: PhotoSource, choose: (source: PhotoSource) => Promise<boolean>) {
  if ((await permissionCheck(source === 'camera' ? 'CAMERA' : 'EXTERNAL_STORAGE')) !== 1) return
  const isRefused = async () => source === 'camera' && inContainer() && !(await mayUseCamera())
  // Asked before, too: older web views never say that the camera hasn't opened.
  if (!(await isRefused())) {
    // The tap may have passed while the user read the question.
    if (inContainer() && !(await freshTap({ content: '已获得权限，是否继续？', confirmText: '继续' }))) return
    if ((await choose(source)) || !(await isRefused())) return
  }
  const content = '当前暂无摄像头访问权限，建议前往系统设置，允许应用访问摄像头？'
  if (await showModal({ title: '无法访问摄像头', content, confirmText: '前往系统设置' })) await openSetting()
}

/** What the sheet that asks for the source does with an answer. */
export const choosing = (choose: (source: PhotoSource) => Promise<boolean>) => (source: unknown) =>
  chooseFrom(source as PhotoSource, choose).catch(console.error)
