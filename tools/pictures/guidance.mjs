import { mock } from 'node:test'
import sharp from 'sharp'
import { createServer, runnerImport } from 'vite'

const home = 'pages/tab-pages/home/index'
const detail = 'pages/good/detail/detail?id=100100'
const count = 'pages/stock-counting/detail?id=380002'

/** The pages that guidance overlays explain, each with the part that is highlighted. */
const views = {
  'home-step1': [home, '.blocks > :first-child'],
  'home-step2': [home, '.blocks section:has(.grid) header'],
  'home-step3': [home, '[aria-label="入库或开单"]'],
  'pl-step1': ['pages/good/list/list', '.header-action'],
  'product-detail': [detail, '.detail-price'],
  'product-detail-1': [detail, '.detail-price .edit'],
  'product-detail-2': [detail, '.tabs [role=tab]'],
  'inventory-search': [count, '[role=search]'],
  'stocktaking-Introduction': [count, '.place:nth-child(2) .count-line footer > .base-button'],
}
const WIDTH = 375
const HEIGHT = 300

/**
 * Highlights the part and makes the rest paler. Answers the upper edge of the picture, which has the part in its middle
 * if possible.
 */
function ring(elements, height) {
  const boxes = elements.map((element) => element.getBoundingClientRect())
  const least = (side) => Math.max(4, Math.min(...boxes.map((box) => box[side])) - 4)
  const most = (side, end) => Math.min(end - 4, Math.max(...boxes.map((box) => box[side])) + 4)
  const [left, top, right, bottom] = [
    least('left'),
    least('top'),
    most('right', innerWidth),
    most('bottom', innerHeight),
  ]
  const mark = document.createElement('div')
  const round = getComputedStyle(elements[0]).borderRadius === '50%' ? '50%' : '12px'
  mark.style = `position:fixed;z-index:9999;left:${left}px;top:${top}px;width:${right - left}px;height:${bottom - top}px;border-radius:${round};box-shadow:0 0 0 3px #37c2bb,0 0 0 2000px rgb(240 246 246/55%)`
  document.body.append(mark)
  return Math.round(Math.min(Math.max(0, (top + bottom - height) / 2), innerHeight - height))
}

/**
 * Photographs the pages of the running app, on a fixed day and with the sandbox's first data, so that only pictures of
 * changed pages change.
 */
export async function photographPages(browser, wanted) {
  const names = Object.keys(views).filter((name) => `images/guidance/${name}.webp`.includes(wanted))
  if (!names.length) return []
  const now = new Date(2026, 0, 7, 15)
  mock.timers.enable({ apis: ['Date'], now })
  const server = await createServer({
    cacheDir: 'node_modules/.vite/pictures',
    server: { port: 0, hmr: false, watch: null },
    logLevel: 'error',
  })
  await server.listen()
  const context = await browser.newContext({
    viewport: { width: WIDTH, height: 812 },
    deviceScaleFactor: 2,
    hasTouch: true,
    isMobile: true,
    baseURL: server.resolvedUrls.local[0],
  })
  await context.clock.setFixedTime(now)
  const { prepare } = (await runnerImport('/tools/tests/sign-in.ts')).module
  await prepare(context, { user: 'boss' })

  const taken = []
  for (const name of names) {
    const [path, part] = views[name]
    const page = await context.newPage()
    await page.goto(`#/${path}`)
    await page.locator(part).first().waitFor()
    await page.waitForLoadState('networkidle')
    const y = await page.locator(part).evaluateAll(ring, HEIGHT)
    const shot = await page.screenshot({ animations: 'disabled', clip: { x: 0, y, width: WIDTH, height: HEIGHT } })
    taken.push([
      `images/guidance/${name}.webp`,
      await sharp(shot).webp({ quality: 75, effort: 6, smartSubsample: true }).toBuffer(),
    ])
    await page.close()
  }
  await server.close()
  return taken
}
