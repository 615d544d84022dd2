/*
 * Checks the list that picks, uploads, orders and removes pictures and a video, from the tap on
 * the add button to the addresses a form receives. Device, permissions, services and toasts are
 * mocked, while the list, its sheet and the forms are real. An upload stays open in the shared map
 * `uploads` until the test ends it by its local path, so each test decides in which order uploads
 * succeed or fail. A path is found there only once its upload has started and until it ends.
 */
import { type VueWrapper, flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { h, ref } from 'vue'
import { inContainer } from '@/device/container'
import { mayUseCamera, openSetting, permissionCheck } from '@/device/permissions'
import { chooseImages, chooseVideo, getVideoDuration } from '@/device/photos'
import { commonService } from '@/services/common'
import { layers } from '@/shell/system'
import { showToast } from '@/utils/toast'
import { doubleTap, mountInPage, startPages, tap } from '../testing'
import VnxForm from '../form/vnx-form.vue'
import VnxUploadList from './vnx-upload-list.vue'

// Vitest lifts these mocks above the imports, so the components already get the mocked modules
// when they load.
vi.mock('@/device/photos', () => ({ chooseImages: vi.fn(), chooseVideo: vi.fn(), getVideoDuration: vi.fn() }))
// Outside the container neither the camera's refusal nor the freshness of the tap is asked about;
// only the last test turns this on.
vi.mock('@/device/container', () => ({ inContainer: vi.fn(() => false) }))
// 1 is the one answer with which choosing goes on; any other ends it without a word.
vi.mock('@/device/permissions', () => ({
  permissionCheck: vi.fn(async () => 1),
  mayUseCamera: vi.fn(),
  openSetting: vi.fn(),
}))
vi.mock('@/services/common', () => ({ commonService: { uploadFile: vi.fn(), uploadVideo: vi.fn() } }))
vi.mock('@/utils/toast', () => ({ showToast: vi.fn() }))

/** The uploads under way, by local path. */
const uploads = new Map<string, Record<'succeed' | 'fail', () => Promise<unknown>>>()
/**
 * Stands in for both upload calls. It takes only the path and never reports progress, so an upload
 * can't be broken off through the progress callback and runs on until the test ends it.
 */
const start = (path: string) =>
  new Promise<never>((resolve, reject) => {
    // The path is taken out before the promise settles: a waiting upload or another attempt then
    // enters the map afresh. The flush lets the list react before the test goes on.
    const end = (finish: () => void) => () => (uploads.delete(path), finish(), flushPromises())
    uploads.set(path, {
      succeed: end(() => resolve({ code: 200, msg: 'ok', data: `http://store/${path}` } as never)),
      fail: end(() => reject(new Error('no reception'))),
    })
  })

beforeEach(() => {
  uploads.clear()
  vi.clearAllMocks()
  // Failed uploads are logged by the code under test; here they are expected.
  vi.spyOn(console, 'error').mockImplementation(() => {})
  // Clearing the mocks forgets their calls but not their implementations, so an answer that one
  // test has set for `uploadFile` is replaced here before the next.
  vi.mocked(commonService.uploadFile).mockImplementation(start)
  vi.mocked(commonService.uploadVideo).mockImplementation(start)
})

type List = VueWrapper<InstanceType<typeof VnxUploadList>>
const mountList = (props = {}) => mountInPage(VnxUploadList, { props }) as unknown as List
async function pick(list: List, ...paths: string[]) {
  // The answer has to be ready before the source is tapped, since that tap opens the chooser. The
  // first option is the album.
  vi.mocked(chooseImages).mockResolvedValue(paths)
  await tap('添加图片 最多9张')
  await list.get('[role=option]').trigger('click')
  await flushPromises()
}
const events = (list: List) => list.emitted<[{ event: string }]>('on-image-change')?.map(([{ event }]) => event)

test('a form gets addresses only when every picture is uploaded, also after another try', async () => {
  const list = mountList()
  expect(list.vm.getImages()).toEqual([])
  await pick(list, 'a', 'b', 'c')
  await uploads.get('c')!.succeed()
  await uploads.get('b')!.fail()
  // One picture has failed and one is under way: 'uploading' takes precedence, and 'fail' is told
  // only when nothing is moving any more.
  expect(list.vm.getImages()).toBe('uploading')
  await uploads.get('a')!.succeed()
  expect(list.vm.getImages()).toBe('fail')
  await tap('图片2上传失败，重试')
  expect(list.vm.getImages()).toBe('uploading')
  await uploads.get('b')!.succeed()
  // The order is that of picking, although c was finished first and b last.
  expect(list.vm.getImages()).toEqual(['http://store/a', 'http://store/b', 'http://store/c'])
  // One 'upload' for the whole pick and one success for each picture; neither the failure nor the
  // new attempt adds an entry.
  expect(events(list)).toEqual(['upload', 'upload-success', 'upload-success', 'upload-success'])
})

test('its page binds what is there, and a form around it is not sent before all is', async () => {
  const bound = ref<string[] | undefined>(['http://store/old'])
  const form = ref<InstanceType<typeof VnxForm>>()
  const page = mountInPage({
    render: () =>
      h(VnxForm, { ref: form }, () =>
        h(VnxUploadList, {
          required: '请上传图片',
          modelValue: bound.value,
          'onUpdate:modelValue': (now) => (bound.value = now as string[]),
        }),
      ),
  }) as unknown as List
  // Turns the outcome into a text that can be compared: 'sent', or the message that the user saw
  // last.
  const check = () =>
    form.value!.validateFields().then(
      () => 'sent',
      () => vi.mocked(showToast).mock.lastCall![0].message,
    )
  await pick(page, 'a', 'b')
  await uploads.get('b')!.succeed()
  // Only finished pictures are bound, so b is there before a; the form is held back all the same.
  expect([bound.value, await check()]).toEqual([['http://store/old', 'http://store/b'], '图片上传中，请稍后'])
  await uploads.get('a')!.fail()
  expect(await check()).toBe('存在图片上传失败，请重新上传或删除')
  await tap('图片2上传失败，重试')
  await uploads.get('a')!.succeed()
  // The picture a takes its place before b, as picked, not the end of the list.
  expect([bound.value, await check()]).toEqual([['http://store/old', 'http://store/a', 'http://store/b'], 'sent'])
  // The parent can also empty the list; then the message of `required` applies again.
  bound.value = undefined
  await flushPromises()
  expect([page.find('[aria-label=图片1]').exists(), await check()]).toEqual([false, '请上传图片'])
})

test('empty entries, which a server may have stored, are left out', async () => {
  const list = mountList({ modelValue: [undefined, 'http://store/a', ''] })
  expect(list.vm.getImages()).toEqual(['http://store/a'])
  await list.setProps({ modelValue: ['', 'http://store/b'] })
  expect(list.vm.getImages()).toEqual(['http://store/b'])
})

test('pictures and video are bound as media', async () => {
  const media = [
    { url: 'http://store/a', type: 1 as const },
    { url: 'http://store/film', type: 3 as const },
  ]
  const list = mountList({ video: true, modelValue: media })
  expect(list.vm.getVideo()).toBe('http://store/film')
  await tap('删除图片1')
  // Removing the picture leaves the video's entry as it was bound, with url and type.
  expect(list.emitted('update:modelValue')).toEqual([[[media[1]]]])
})

test('an answer without an address is a failed upload', async () => {
  // The promise is fulfilled, not rejected: `send` itself has to turn a code other than 200 or a
  // missing address into a failure.
  vi.mocked(commonService.uploadFile).mockResolvedValue({ code: 500, msg: '', data: '' })
  const list = mountList()
  await pick(list, 'a')
  expect(list.vm.getImages()).toBe('fail')
})

test('pictures may be moved and removed while they are uploaded', async () => {
  const list = mountList()
  await pick(list, 'a', 'b', 'c')
  // A tap on a picture makes it the main one: a, b, c becomes c, a, b. Picture 2 is then a, which
  // is removed while its upload still runs.
  await tap('图片3')
  expect(list.vm.getMainImage()?.src).toBe('c')
  await tap('删除图片2')
  // The late success of the removed picture must neither bring it back nor be reported.
  await uploads.get('a')!.succeed()
  await uploads.get('b')!.succeed()
  await uploads.get('c')!.succeed()
  expect(list.vm.getImages()).toEqual(['http://store/c', 'http://store/b'])
  const done = list.emitted<[{ index: number; item: { url: string } }]>('image-upload-complete')!
  // The index isn't the present place: c reports 2, its place among the picked, although it now
  // stands first.
  expect(done.map(([{ index, item }]) => [index, item.url])).toEqual([
    [1, 'http://store/b'],
    [2, 'http://store/c'],
  ])
})

test('a double tap moves or removes one picture, not also the one that takes its place', async () => {
  const pictures = ref(['a', 'b', 'c', 'd'].map((name) => `http://store/${name}`))
  const change = (now: unknown) => (pictures.value = now as string[])
  await startPages({
    'pages/form': () => h(VnxUploadList, { modelValue: pictures.value, 'onUpdate:modelValue': change }),
  })
  // The last letter of each address, so that an order reads as one word.
  const order = () => pictures.value.map((url) => url.at(-1)).join('')
  // Measured once before the taps: both taps then go to the same point, whatever has moved there
  // in between.
  const place = (name: string): [number, number] => {
    const { x, y } = document.querySelector(`[aria-label="${name}"]`)!.getBoundingClientRect()
    return [x + 10, y + 10]
  }
  await doubleTap(place('图片3'))
  // The first tap moves c to the front. The second would hit b, now third, and make 'bcad' of it.
  expect(order()).toBe('cabd')
  await doubleTap(place('删除图片2'))
  // If the second tap counted too, b would be removed after a and 'cd' would be left.
  expect(order()).toBe('cbd')
})

test('many pictures share the line: those that wait start in the order chosen', async () => {
  const list = mountList()
  await pick(list, 'a', 'b', 'c', 'd', 'e', 'f')
  // Four uploads run at once; e and f wait and so aren't in the map yet.
  expect([...uploads.keys()]).toEqual(['a', 'b', 'c', 'd'])
  await uploads.get('b')!.fail()
  // A failure frees a place as a success does. It goes to e, the first in the queue, and f waits
  // on.
  expect([...uploads.keys()]).toEqual(['a', 'c', 'd', 'e'])
})

// A limit of 0 counts as none given, so the default of 9 applies to both.
test.each([
  [undefined, 9],
  [0, 9],
  [4, 4],
])('with a limit of %s there is room for %s pictures', async (maxLength, room) => {
  const list = mountList({ maxLength })
  // Filling all places but one shows that the chooser is asked only for what still fits, not for
  // the whole limit.
  list.vm.setImages(Array.from({ length: room - 1 }, (_, at) => `http://store/${at}`))
  await flushPromises()
  await pick(list, 'last')
  expect(chooseImages).toHaveBeenCalledWith({ source: 'album', count: 1 })
  expect(list.find('[aria-label^=添加图片]').exists()).toBe(false)
})

// Two minutes exactly are still allowed. An empty text means that there is no video, so the
// refused one leaves no entry behind.
test.each([
  [120, 'uploading'],
  [121, ''],
])('a video of %s seconds', async (seconds, state) => {
  vi.mocked(chooseVideo).mockResolvedValue('film')
  vi.mocked(getVideoDuration).mockResolvedValue(seconds)
  const list = mountList({ video: true })
  await tap('添加视频 最长2分钟')
  await list.get('[role=option]').trigger('click')
  await flushPromises()
  expect(list.vm.getVideo()).toBe(state)
  // The refused video has no upload to finish, so its case ends here.
  if (!state) return expect(showToast).toHaveBeenCalledWith({ message: '视频长度不可超过2分钟' })
  await uploads.get('film')!.fail()
  expect(list.vm.getVideo()).toBe('fail')
  await tap('视频上传失败，重试')
  await uploads.get('film')!.succeed()
  expect(list.vm.getVideo()).toBe('http://store/film')
})

test('a phone that refuses the camera is asked in its settings', async () => {
  vi.mocked(inContainer).mockReturnValue(true)
  // Clicks made by a script give the page no user activation, so the getter reports one instead.
  vi.spyOn(navigator, 'userActivation', 'get').mockReturnValue({ isActive: true } as UserActivation)
  vi.mocked(chooseImages).mockResolvedValue([])
  const list = mountList()
  const photograph = async () => {
    await tap('添加图片 最多9张')
    await list.findAll('[role=option]')[1]!.trigger('click')
    await flushPromises()
  }
  // Only the next check is answered with 2; the later ones get 1 again. Without the permission the
  // chooser must not even open.
  vi.mocked(permissionCheck).mockResolvedValueOnce(2)
  await photograph()
  expect(chooseImages).not.toHaveBeenCalled()

  // The camera is allowed and nothing was chosen, which must not lead to the question about the
  // settings.
  vi.mocked(mayUseCamera).mockResolvedValue(true)
  await photograph()
  expect(layers).toHaveLength(0) // the user has only changed their mind

  vi.mocked(mayUseCamera).mockResolvedValue(false)
  vi.mocked(chooseImages).mockReturnValue(new Promise(() => {})) // older web views never tell that nothing came
  // The refusal is found before choosing. Waiting for the chooser would never end here, and the
  // question would not appear.
  await photograph()
  ;(layers[0]!.answer as (confirmed: boolean) => void)(true)
  await flushPromises()
  expect(openSetting).toHaveBeenCalledOnce()
})
