/*
 * Plays whole errands in the app on WebKit by taps and typing, and checks what the page then
 * shows. Each test opens a browser of its own with openWebKit, so none relies on what another has
 * left. The names, codes and ids come from a world seeded here in Node, which has to match the one
 * that the app works with. Code passed to run is executed in the page and sees only its arguments;
 * that is how some tests swap browser functions such as fetch before the tap that leads to their
 * use.
 */
import { expect } from 'vitest'
import { accounts, password } from '../../sandbox/constants/sign-in'
import { isFree } from '../../sandbox/store/goods'
import { seededWorld } from '../../sandbox/seed/world'
import { parts, today } from '@/utils/day'
import { openWebKit, test } from './phone'

const [merchant] = seededWorld().merchants
const bag = merchant!.goods.find(isFree)!
const buyer = merchant!.customers[3]!.name

/** The colour near the corner of the first uploaded picture, with parts from 0 to 1. */
function colourOf(pictures: string) {
  const photo = document.querySelector<HTMLImageElement>(`${pictures}[src*="/storage/"]`)
  if (!photo?.naturalWidth) return 'not loaded'
  const pen = document.createElement('canvas').getContext('2d')!
  pen.drawImage(photo, 0, 0)
  // Rounding forgives what JPEG does to a colour: a pixel of 254, 3, 0, 255 becomes 1,0,0,1, and
  // so does a red of only 200, as 200 / 255 is 0.78.
  return [...pen.getImageData(9, 9, 1, 1).data].map((part) => Math.round(part / 255)).join()
}

test('sign in, sell, sign out, reload', async () => {
  const { tap, fill, shows, run, command } = await openWebKit()
  await tap('密码登录')
  await fill('请输入您的账号', accounts[0]!.name)
  await fill('请输入您的密码', password)
  await tap('checkbox')
  await tap('登录')

  await tap('搜索商品')
  await fill('搜索名称', `${bag.showCode}\uE007`)
  await tap(bag.name)
  for (const step of ['去开单', '销售开单']) await tap(step)
  await tap('准确填写有助于生成客户画像')
  await tap(`${buyer}.*`)
  await fill('成交价', '5555.45')
  await tap('方便统计各渠道业绩')
  await tap('私域-微信朋友圈')
  await tap('请选择所属门店')
  await tap(merchant!.shops[0]!.shopName)
  await tap('确认开单')
  await tap('查看/打印 销售单')
  await shows('¥5555.45/成交')
  await run(() => history.back())

  await tap('我的')
  await tap(merchant!.employees[0]!.userName)
  await tap('退出登录')
  await tap('确认')
  await shows('欢迎登录')
  // A reload drops what the page held in memory, so the welcome now has to come from what is
  // stored: a sign-out that only changed the screen would show up here.
  await command('refresh')
  await shows('欢迎登录')
})

test('take in a bag with a photo', async () => {
  const { tap, fill, shows, run } = await openWebKit('#/pages/good/edit/edit', 'boss')
  await tap('添加图片 必填')
  // Nobody can choose a file here, so the album answers by itself: with a red photo, as large as those of iPhones.
  await run(async () => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 3024, height: 4032 })
    const pen = canvas.getContext('2d')!
    pen.fillStyle = 'red'
    pen.fillRect(0, 0, canvas.width, canvas.height)
    const photo = await new Promise<Blob>((done) => canvas.toBlob((blob) => done(blob!), 'image/jpeg'))
    // Calling click() on a file input would open a chooser outside the page. A plain function is
    // needed, because "this" has to be the input that was clicked.
    HTMLInputElement.prototype.click = function () {
      const album = new DataTransfer()
      // One colour compresses to very little, so two million zero bytes after the end of the JPEG
      // give the file its size; decoders ignore them.
      album.items.add(new File([photo, new Uint8Array(2_000_000)], 'IMG_0001.JPG', { type: photo.type }))
      this.files = album.files
      this.dispatchEvent(new Event('change'))
    }
  })
  await tap('从手机相册选择')
  await shows('智能识图') // it has pushed the form down
  await fill('商品名称', 'Chanel 方胖子 手提包 小羊皮 2019')
  await tap('成色')
  await tap('SA.*')
  await tap('客户回收')
  await tap('商品来源方')
  await tap(`${buyer}.*`)
  await tap('存放仓库')
  await tap(`${merchant!.warehouses[0]!.name}.*`)
  await fill('成本价', '10000')
  await fill('销售价', '15888.50')
  // (15888.50 - 10000) / 10000 is 58.885 %, rounded up.
  await shows('58.89%')
  await tap('立即上架')
  await tap('查看/打印 ?商品')
  await expect.poll(() => run(colourOf, '[data-path="pages/good/detail/detail"] img')).toBe('1,0,0,1')
})

test('a style gives the form a picture that shows its photo', async () => {
  const { tap, run } = await openWebKit('#/pages/good/edit/edit?type=1', 'boss')
  await run(async () => {
    // The app waits 8 s for the picture, in which a slow machine can't draw it.
    const begin = window.setTimeout
    window.setTimeout = ((done: () => void, ms?: number) => begin(done, ms === 8000 ? 60_000 : ms)) as typeof setTimeout
    // A large photo full of details, which takes WebKit a while to decode. Those of the sandbox are small.
    const canvas = Object.assign(document.createElement('canvas'), { width: 3000, height: 3000 })
    const pen = canvas.getContext('2d')!
    const details = pen.createImageData(500, 500)
    // Only the red part varies, from 200 to 255, so the photo is hard to compress and yet colourOf
    // still rounds it to 1,0,0,1.
    const colour = (part: number) => [200 + Math.random() * 55, 0, 0, 255][part % 4]!
    for (const part of details.data.keys()) details.data[part] = colour(part)
    for (let tile = 0; tile < 36; tile++) pen.putImageData(details, (tile % 6) * 500, Math.floor(tile / 6) * 500)
    const photo = await new Promise<Blob>((done) => canvas.toBlob((blob) => done(blob!), 'image/jpeg'))
    const ask = window.fetch
    // Each request gets a new Response, since a body can be read only once.
    window.fetch = async (...request) =>
      String(request[0]).includes('/storage/goods/') ? new Response(photo) : ask(...request)
  })
  // tap reads its text as a pattern, so the brackets are escaped; bare ones would form a group and
  // match 款式SKU.
  for (const step of ['款式\\(SKU\\)', '香奈儿', 'Classic Flap']) await tap(step)
  await tap('.*黑色荔枝皮.*')
  await tap('使用款式.*')
  await expect.poll(() => run(colourOf, '.page.on-top .media-tile img')).toBe('1,0,0,1')
})

test('print an order', async () => {
  const { tap, run } = await openWebKit(`#/pages/sell/detail/detail?id=${merchant!.orders[0]!.id}`, 'boss')
  for (const step of ['打印', '标准销售单']) await tap(step)
  // This browser never shows a PDF in a frame, from which others print.
  await expect
    .poll(() => run(() => document.querySelector('[role=alertdialog]')?.textContent))
    .toMatch('打印文件已生成')
})

test('turn the wheels of a date', async () => {
  const { tap, shows, run, command } = await openWebKit('#/pages/tab-pages/statement/index', 'boss')
  await tap('日期选择 .*')
  /** The wheels with the option that each shows and has taken. */
  const wheels = () =>
    run(() =>
      [...document.querySelectorAll('.page.on-top [role=listbox]')].map((wheel) => {
        const box = wheel.getBoundingClientRect()
        const [x, y] = [box.x + box.width / 2, box.y + box.height / 2].map(Math.round) as [number, number]
        const option = document.elementFromPoint(x, y)?.closest('[aria-selected=true]')
        // If the option in the middle isn't selected this gives NaN, which equals no expected
        // number, so taken() polls on until the wheel has settled and its choice was accepted.
        return { x, y, taken: Number(option?.textContent) }
      }),
    )
  const taken = () => expect.poll(async () => (await wheels()).map(({ taken }) => taken))
  async function turn(wheel: number, rows: number) {
    const { x, y } = (await wheels())[wheel]!
    const scroll = { type: 'scroll', duration: 0, x, y, deltaX: 0, deltaY: rows * 48 }
    // Each wheel has a device of its own, because WebKit counts a device's way from where it was last.
    await command('actions', { actions: [{ type: 'wheel', id: `wheel ${wheel}`, actions: [scroll] }] })
  }

  const now = parts(today())
  const year = now[0] - 2
  await taken().toEqual(now)
  await turn(0, -2)
  // Turning the year also sets month and day back to 1, so the next turns count from there: two
  // rows lead to March, three to the 4th.
  await taken().toEqual([year, 1, 1])
  await turn(1, 2)
  await taken().toEqual([year, 3, 1])
  await turn(2, 3)
  await tap('确认') // while it turns
  await shows(`${year}-03-04`)
})

test('drag a function to another place', async () => {
  const { run, command } = await openWebKit('#/pages/feature/edit', 'boss')
  /** The functions of the home tab in their order, with the middle of each. */
  const shown = () =>
    run(() =>
      [...document.querySelectorAll('.page.on-top .vnx-drag-list > li')]
        .map((tile) => {
          const { x, y, width, height } = tile.getBoundingClientRect()
          return { name: tile.textContent.trim(), x: Math.round(x + width / 2), y: Math.round(y + height / 2) }
        })
        .sort((one, other) => one.y - other.y || one.x - other.x),
    )
  await expect.poll(shown).not.toEqual([])
  const [first, second, third, ...others] = await shown()
  const mouse = (...actions: object[]) => command('actions', { actions: [{ type: 'pointer', id: 'mouse', actions }] })
  const to = ({ x, y }: { x: number; y: number }) => ({ type: 'pointerMove', x, y, duration: 50 })
  const names = async () => (await shown()).map(({ name }) => name)
  const moved = [second!, third!, first!, ...others].map(({ name }) => name)
  // The button stays down at the end of this command. The device keeps its id, so the later
  // pointerUp releases the same press, and the order can be checked while the tile is still held.
  await mouse(to(first!), { type: 'pointerDown', button: 0 }, to(second!), to(third!))
  await expect.poll(names).toEqual(moved)
  await mouse({ type: 'pointerUp', button: 0 })
  expect(await names()).toEqual(moved)
})

test('the figures above a list are equally wide', async () => {
  const { run } = await openWebKit('#/pages/after-sale/list/list', 'boss')
  const widths = () =>
    run(() =>
      [...document.querySelectorAll('.page.on-top .figures > *')].map((figure) =>
        Math.round(figure.getBoundingClientRect().width),
      ),
    )
  // While no figure is there the set is empty and its size 0, so the poll also waits for the list.
  await expect.poll(async () => new Set(await widths()).size).toBe(1)
})

test('an expense whose answer gets lost is there once', async () => {
  const { tap, fill, shows, run } = await openWebKit('#/pages/daily-ie/list/list', 'boss')
  await run(() => {
    const { fetch } = window
    window.fetch = async (address, call) => {
      // The real request goes out first, so the server has answered it by the time the app is told
      // that it failed.
      const answer = await fetch(address, call)
      if (String(address).endsWith('/AddExpenseInfo')) throw new TypeError('Load failed')
      return answer
    }
  })
  await tap('新增收支')
  await fill('0.00', '77.7')
  await tap('房租')
  await tap('保存')
  // If a repeated request were booked again, the sum would be 155.4.
  await shows('支出：¥77.7房租') // the day's sum, and its only entry
})
