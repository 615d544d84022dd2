import type { Page } from 'playwright-core'
import { beforeEach, describe, expect, test } from 'vitest'
import type { OwnShell } from '@/shell/testing'
import { reads } from '../hands'
import { openPhone, pass, swipe } from '../phone'

declare global {
  const shell: OwnShell
  const log: string[]
  /** Lets the script of the page "slow" arrive. */
  const arrive: () => void
}

let phone: Page
beforeEach(async () => {
  phone = await openPhone('roads/shell/', { motion: true })
  await ready()
})
const ready = () => phone.waitForFunction(() => 'ready' in window)
const still = () => phone.waitForFunction(() => !document.querySelector('.shell.busy'))
const opened = async () => {
  await still()
  return phone.evaluate(() => shell.openPages().map((page) => page.url))
}
const events = () => phone.evaluate(() => log.splice(0))
const open = async (path: string, query = {}) => {
  await phone.evaluate(([path, query]) => void shell.openPage(path, query), [path, query] as const)
  await phone.waitForSelector(`[data-path="${path}"]:not(.unpainted)`)
  await still()
}
const seen = (path: string) => phone.locator(`[data-path="${path}"]`).last()

describe('pages', () => {
  test('open on top, keep what lies below and tell their events', async () => {
    expect(await events()).toEqual(['load home', 'show home'])
    await open('list')
    await seen('list')
      .locator('.page-scroll')
      .evaluate((el) => (el.scrollTop = 2000))
    await open('detail', { id: 7 })
    expect(await seen('list').evaluate((el) => [getComputedStyle(el).visibility, (el as HTMLElement).inert])).toEqual([
      'hidden',
      true,
    ])
    await phone.tap('.back')
    expect(await opened()).toEqual(['home', 'list'])
    expect(
      await seen('list')
        .locator('.page-scroll')
        .evaluate((el) => el.scrollTop),
    ).toBe(2000)
    expect(await events()).toEqual([
      'hide home',
      'load list',
      'show list',
      'hide list',
      'load detail?id=~7',
      'show detail?id=~7',
      'hide detail?id=~7',
      'unload detail?id=~7',
      'show list',
    ])
  })

  test('replace, go back by several, relaunch and switch tabs', async () => {
    await open('list')
    await phone.evaluate(() => shell.replacePage(shell.topPage()!, 'detail', { id: 1 }))
    expect(await opened()).toEqual(['home', 'detail?id=~1'])
    await open('list')
    await open('form')
    await phone.evaluate(() => shell.goBack(2))
    expect(await opened()).toEqual(['home', 'detail?id=~1'])
    await phone.evaluate(() => shell.switchTab('mine'))
    expect(await opened()).toEqual(['mine'])
    await phone.evaluate(() => shell.switchTab('home'))
    expect((await events()).filter((event) => event === 'load home')).toHaveLength(1)
    await phone.evaluate(() => shell.relaunch('list'))
    expect(await opened()).toEqual(['list'])
    expect(await phone.locator('.page').count()).toBe(1)
    await phone.evaluate(() => shell.goBack())
    expect(await opened()).toEqual(['home'])
  })

  test('a page that was left makes nothing else give way', async () => {
    await open('list')
    await open('form')
    await phone.evaluate(async () => {
      const page = shell.topPage()!
      await shell.goBack()
      await shell.replacePage(page, 'detail')
    })
    expect(await opened()).toEqual(['home', 'list'])
  })

  test('a double tap opens one page and closes one page', async () => {
    await open('list')
    await phone.evaluate(() => {
      const row = document.querySelector<HTMLElement>('[data-path=list] .row')!
      row.click()
      row.click()
    })
    expect(await opened()).toEqual(['home', 'list', 'detail?id=~0'])
    const { x, y } = (await phone.locator('.back').boundingBox())!
    await Promise.all([phone.touchscreen.tap(x + 5, y + 5), phone.touchscreen.tap(x + 5, y + 5)])
    await pass(phone, 400)
    expect(await opened()).toEqual(['home', 'list'])
  })

  test('a double tap closes one page, also where pages come and go without a motion', async () => {
    await phone.evaluate(async () => {
      for (const id of [1, 2]) await shell.openPage('detail', { id }, 'none')
    })
    const { x, y } = (await seen('detail').locator('.back').boundingBox())!
    await phone.touchscreen.tap(x + 5, y + 5)
    await pass(phone, 80)
    await phone.touchscreen.tap(x + 5, y + 5)
    await pass(phone, 400)
    expect(await opened()).toEqual(['home', 'detail?id=~1'])
  })

  test('the second tap of a double tap does nothing on the page that the first has opened', async () => {
    phone = await openPhone('roads/shell/') // without animation the page is there at once
    await ready()
    await phone.addStyleTag({ content: '.back { position: fixed; inset: 0 }' })
    const { x, y } = (await phone.locator('.row').first().boundingBox())!
    await phone.touchscreen.tap(x + 5, y + 5)
    await pass(phone, 80)
    await phone.touchscreen.tap(x + 5, y + 5)
    await pass(phone, 400)
    expect(await opened()).toEqual(['home', 'detail?id=~0'])
  })

  test('the tab bar hides its items and lies under the next page', async () => {
    expect(await phone.locator('.tab-bar button').allTextContents()).toEqual(['Home'])
    await phone.evaluate(() => shell.setTabVisible(1, true))
    await phone.getByRole('button', { name: 'Mine' }).tap()
    expect(await opened()).toEqual(['mine'])
    await open('list')
    expect(await phone.locator('.tab-bar').isVisible()).toBe(false)
  })

  test("the tab bar stands above the phone's own edge, and covers that with its background", async () => {
    const insets = { bottom: 34, bottomMax: 34 }
    const cdp = await phone.context().newCDPSession(phone)
    await cdp.send('Emulation.setSafeAreaInsetsOverride', { insets })
    const edges = () =>
      phone.evaluate(() =>
        ['.tab-bar', '.tab-bar button', '[data-path=home]'].map((part) => {
          const { top, bottom } = document.querySelector(part)!.getBoundingClientRect()
          return [innerHeight - top, innerHeight - bottom]
        }),
      )
    await expect.poll(edges).toEqual([
      [82, 0],
      [82, 34],
      [812, 82],
    ])
  })

  test('a page below a transparent one stays visible but out of reach', async () => {
    await open('list')
    await open('dialog')
    expect(await seen('list').evaluate((el) => [getComputedStyle(el).visibility, (el as HTMLElement).inert])).toEqual([
      'visible',
      true,
    ])
  })

  test('a dialog that closes under another page is gone when that one closes', async () => {
    await phone.evaluate(() => void shell.openForAnswer('dialog'))
    await expect.poll(opened).toHaveLength(2)
    await open('list')
    await seen('list').locator('input').focus()
    await seen('dialog')
      .locator('.leave')
      .evaluate((button: HTMLElement) => button.click())
    await expect.poll(opened).toEqual(['home', 'list'])
    expect(await seen('list').locator('input:focus').count()).toBe(1)
    await phone.goBack()
    await seen('home').locator('.list').tap()
  })

  test('a page and the dialog on it leave together', async () => {
    await open('list')
    await open('dialog')
    const underneath = await phone.evaluate(async () => {
      void shell.relaunch('home', {}, 'slide-in-bottom')
      while (!document.getAnimations().length) await new Promise(requestAnimationFrame)
      return !!document.querySelector('[data-path="list"]:not(.unpainted)')
    })
    expect(underneath).toBe(true)
    await expect.poll(opened).toEqual(['home'])
    expect(await phone.locator('.page').count()).toBe(1)
  })

  test('what a closed page still asks for does not open over the new first page', async () => {
    await open('list')
    await phone.evaluate(async () => {
      const relaunched = shell.relaunch('home')
      await Promise.all([relaunched, shell.openPage('dialog')])
    })
    expect(await opened()).toEqual(['home'])
  })

  test('an open keyboard shrinks a page that asks for it and keeps the field in view', async () => {
    await open('form')
    await phone.focus('[data-path=form] input')
    // Browsers in tests have no keyboard, so the visible part of the window is made smaller, and moved as on an iPhone.
    await phone.evaluate(() => {
      const below = document.documentElement.appendChild(document.createElement('i'))
      below.style.cssText = 'position: absolute; top: 0; width: 1px; height: 200vh'
      scrollTo(0, 300)
      Object.defineProperty(visualViewport, 'height', { value: innerHeight - 300, configurable: true })
      visualViewport!.dispatchEvent(new Event('resize'))
    })
    await expect.poll(async () => (await seen('form').boundingBox())!.height).toBe(512)
    const field = (await phone.locator('[data-path=form] input').boundingBox())!
    expect(field.y).toBeGreaterThanOrEqual(0)
    expect(field.y + field.height).toBeLessThanOrEqual(512)
    expect(await phone.evaluate(() => scrollY)).toBe(0)
  })

  test('iPhones do not zoom in on a field; other phones leave zooming to the user', async () => {
    const viewport = () => phone.locator('meta[name=viewport]').getAttribute('content')
    expect(await viewport()).not.toContain('maximum-scale')
    await phone.addInitScript(() => (CSS.supports = () => true))
    await phone.reload()
    await ready()
    expect(await viewport()).toContain('maximum-scale=1')
  })
})

describe('answers', () => {
  beforeEach(async () => {
    await open('list')
    await phone.tap('.ask')
    await phone.waitForSelector('.yes')
    await still()
  })
  const answer = () => phone.locator('.answer').textContent()

  test('values of every kind reach the page', async () => {
    expect(JSON.parse((await phone.textContent('pre'))!)).toEqual(['50% & "更多" + ?', { a: ['中文&=+%'] }])
  })

  test.for([
    ['an answer', () => phone.tap('.yes'), 'answer "yes"'],
    ['an empty list', () => phone.tap('.none'), 'answer []'],
    ['its own way out', () => phone.tap('.leave'), 'answer undefined'],
    ['the back key', () => phone.goBack(), 'answer undefined'],
    ['going back', () => phone.evaluate(() => shell.goBack()), 'answer undefined'],
  ] as const)('%s gives one answer', async ([, leave, expected]) => {
    await leave()
    expect(await opened()).toEqual(['home', 'list'])
    expect(await answer()).toBe(expected)
  })

  test('a relaunch releases the opener', async () => {
    const released = phone.evaluate(async () => (await shell.openForAnswer('dialog')) === undefined)
    await expect.poll(opened).toHaveLength(4)
    await phone.evaluate(() => shell.relaunch('home'))
    expect(await released).toBe(true)
  })

  test('a page that does not exist answers at once, a second tap asks nothing', async () => {
    expect(await phone.evaluate(async () => (await shell.openForAnswer('nowhere')) === undefined)).toBe(true)
    await phone.tap('.leave')
    await still()
    const both = phone.evaluate(() => Promise.all([shell.openForAnswer('dialog'), shell.openForAnswer('dialog')]))
    await phone.tap('.yes')
    expect(await both).toEqual(['yes', undefined])
  })

  test('after a reload nobody waits: the page is gone, those below are back', async () => {
    await phone.reload()
    await ready()
    expect(await opened()).toEqual(['home', 'list'])
  })
})

describe('leaving', () => {
  test('the back key closes the top page, unless it refuses', async () => {
    await open('list')
    await open('detail', { id: 1, locked: true })
    await phone.goBack()
    expect(await opened()).toHaveLength(3)
    await phone.evaluate(() => shell.goBack())
    expect(await opened()).toEqual(['home', 'list'])
    await phone.goBack()
    await expect.poll(opened).toEqual(['home'])
  })

  test('the back key goes on closing pages after addresses were typed', async () => {
    for (const address of ['list', 'detail?id=1', 'list']) {
      await phone.evaluate((address) => void (location.hash = `#/${address}`), address)
      await expect.poll(async () => (await opened()).at(-1)).toBe(address)
    }
    await open('detail', { id: 7 })
    await open('form')
    for (const left of [['list', 'detail?id=~7'], ['list']]) {
      await phone.evaluate(() => history.back())
      await expect.poll(opened).toEqual(left)
    }
  })

  test("the back key closes one page, also after the browser forgot which entry is the app's own", async () => {
    await open('list')
    await open('detail', { id: 1 })
    // As WebKit does after a link inside an embedded page.
    await phone.evaluate(() => (history.replaceState(null, ''), history.back()))
    await expect.poll(opened).toEqual(['home', 'list'])
  })

  test('two presses leave the app, whatever taps and typed addresses have added to the history', async () => {
    await phone.goto('about:blank')
    await phone.goto('roads/shell/')
    await ready()
    await phone.tap('.row')
    await expect.poll(opened).toHaveLength(2)
    await phone.evaluate(() => void (location.hash = '#/list'))
    await expect.poll(opened).toEqual(['list'])
    await phone.tap('.row')
    await expect.poll(opened).toHaveLength(2)
    const back = () => phone.evaluate(() => history.back())
    for (const left of [['list'], ['home']]) {
      await back()
      await expect.poll(opened).toEqual(left)
    }
    await reads(phone, '再按一次退出应用', back)
    await back()
    await phone.waitForURL('about:blank')
  })

  test('a page that the browser itself has moved aside, as Safari does at a swipe, closes without moving again', async () => {
    await open('list')
    const moves = await phone.evaluate(async () => {
      Object.defineProperty(PopStateEvent.prototype, 'hasUAVisualTransition', { value: true })
      const move = Element.prototype.animate
      let moves = 0
      Element.prototype.animate = function (...how) {
        moves++
        return move.apply(this, how)
      }
      const gone = new Promise((done) => addEventListener('popstate', done, { once: true }))
      history.back()
      await gone
      while (shell.openPages().length > 1) await new Promise(requestAnimationFrame)
      return moves
    })
    expect(moves).toBe(0)
  })

  test('a root page needs two presses', async () => {
    await reads(phone, '再按一次退出应用', () => phone.goBack())
    expect(await opened()).toEqual(['home'])
  })

  test('the back key closes a system dialog before any page', async () => {
    await open('list')
    const answer = phone.evaluate(() => shell.showModal({ title: '提示', content: '删除？' }))
    await phone.getByRole('alertdialog').waitFor()
    await phone.goBack()
    expect(await answer).toBe(false)
    expect(await opened()).toEqual(['home', 'list'])
    const choice = phone.evaluate(() => shell.showActionSheet({ items: ['拍照', '相册'] }))
    await phone.getByRole('menuitem', { name: '相册' }).tap()
    expect(await choice).toBe(1)
  })

  test('a swipe from the edge closes, a short one springs back', async () => {
    await open('list')
    // The touched row leaves the page meanwhile, as rows do that load.
    await phone.evaluate(() => {
      const row = document.elementFromPoint(10, 400)!
      row.addEventListener('touchmove', () => row.remove(), { once: true })
    })
    await swipe(phone, [10, 400], [80, 410], 600)
    await expect.poll(async () => (await seen('list').boundingBox())!.x).toBe(0)
    expect(await opened()).toEqual(['home', 'list'])
    await swipe(phone, [10, 400], [300, 410])
    await expect.poll(opened).toEqual(['home'])
    await open('form')
    await swipe(phone, [10, 400], [300, 410])
    await pass(phone, 400)
    expect(await opened()).toEqual(['home', 'form'])
  })

  test('a page that refuses springs back from a swipe', async () => {
    await open('detail', { id: 1, locked: true })
    await swipe(phone, [10, 400], [300, 410])
    await pass(phone, 400)
    expect(await opened()).toHaveLength(2)
    await expect.poll(async () => (await seen('detail').boundingBox())!.x).toBe(0)
  })

  test('a reload brings the pages back, those below only when they are seen', async () => {
    await open('list')
    await open('detail', { id: '中文 & +' })
    await phone.reload()
    await ready()
    expect(await phone.locator('h1').allTextContents()).toEqual(['detail 中文 & +'])
    await phone.goBack()
    await seen('list').locator('.row').first().waitFor()
    expect(await opened()).toEqual(['home', 'list'])
  })
})

describe('trouble', () => {
  test('an unknown page is told in a sentence', async () => {
    await reads(phone, '页面不存在或已下线', () => phone.evaluate(() => shell.openPage('nowhere')))
    await open('list')
  })

  test('a page that breaks while it opens can be left', async () => {
    await phone.evaluate(() => shell.openPage('broken'))
    await phone.getByText('页面出错了，请返回后重试').waitFor()
    await phone.getByRole('button', { name: '返回' }).tap()
    await expect.poll(opened).toEqual(['home'])
  })

  test('a page that can no longer be drawn says so and can be left', async () => {
    await open('breaking')
    await phone.getByRole('button', { name: 'whole' }).tap()
    await phone.getByText('页面出错了，请返回后重试').waitFor()
    await phone.getByRole('button', { name: '返回' }).tap()
    await expect.poll(opened).toEqual(['home'])
  })

  test('a page moves in before its script has arrived, and can be asked for again', async () => {
    await phone.evaluate(() => void shell.openPage('slow'))
    await phone.getByText('正在加载').waitFor()
    await phone.evaluate(() => arrive())
    await phone.getByRole('heading', { name: 'slow' }).waitFor()
    expect((await events()).slice(-2)).toEqual(['load slow', 'show slow'])
    await phone.evaluate(() => shell.openPage('failing'))
    await phone.getByText('加载失败，点击重试').tap()
    await phone.getByRole('heading', { name: 'at last' }).waitFor()
  })

  test('a page whose script went with a release comes after a refresh', async () => {
    await open('list')
    await phone.route('**/*.js', (route) => route.fulfill({ status: 404 }), { times: 1 }) // the app checks whether the file still exists
    await phone.evaluate(() => shell.openPage('failing'))
    await phone.getByRole('button', { name: '刷新' }).tap()
    await phone.getByRole('button', { name: '重新加载' }).tap()
    await phone.getByRole('heading', { name: 'at last' }).waitFor()
    expect(await opened()).toEqual(['home', 'list', 'failing'])
  })

  test('a page that fails again, though the server answers, offers a refresh: the browser may remember the failure', async () => {
    await phone.evaluate(() => shell.openPage('stuck'))
    await phone.getByRole('button', { name: '重新加载' }).tap()
    await phone.getByRole('button', { name: '刷新' }).waitFor()
  })

  test('a page that failed says so, though the server has fallen silent', async () => {
    await phone.route('**/*.js', () => {}, { times: 1 }) // the app checks whether the file still exists
    await phone.evaluate(() => shell.openPage('failing'))
    await phone.getByRole('button', { name: '重新加载' }).waitFor()
  })

  test('a page whose script is still on its way can be left', async () => {
    await phone.evaluate(() => void shell.openPage('never'))
    await phone.getByRole('button', { name: '返回' }).tap()
    await expect.poll(opened).toEqual(['home'])
  })

  test('addresses from outside open only what outsiders may open', async () => {
    const tries = [
      '/detail?id=5&name=b',
      'dialog',
      'nowhere',
      'javascript:alert(1)',
      'https://example.com/a?b=1',
      'http://',
      '/pages/webview/webview?url=https%3A%2F%2Fexample.com%2Fframed',
      'pages/webview/webview?url=javascript:alert(1)',
    ]
    const results = await phone.evaluate(async (tries) => {
      const results = []
      for (const address of tries) results.push(await shell.openAddress(address))
      return results
    }, tries)
    expect(results).toEqual([true, false, false, false, true, false, true, false])
    expect(await opened()).toEqual(['home', 'detail?id=5'])
    expect(await phone.textContent('h1 >> nth=-1')).toBe('detail 5')
    expect((await events()).filter((event) => event.startsWith('web'))).toEqual([
      'web https://example.com/a?b=1',
      'web https://example.com/framed',
    ])
  })
})

describe('speed', () => {
  test('a page whose script is there is drawn at once, before anything else has its turn', async () => {
    await open('detail')
    await phone.evaluate(() => shell.goBack())
    const drawn = await phone.evaluate(async () => {
      void shell.openPage('detail')
      await new Promise((done) => setTimeout(done))
      return !!document.querySelector('[data-path=detail] h1')
    })
    expect(drawn).toBe(true)
  })

  test('fifty pages leave nothing behind', async () => {
    const cdp = await phone.context().newCDPSession(phone)
    const visit = (count: number) =>
      phone.evaluate(async (count) => {
        for (let index = 0; index < count; index++) {
          await shell.openPage('list', { index })
          await shell.goBack()
        }
        log.splice(0)
      }, count)
    const weigh = async () => {
      for (let round = 0; round < 3; round++) await cdp.send('HeapProfiler.collectGarbage')
      return cdp.send('Memory.getDOMCounters')
    }
    await phone.emulateMedia({ reducedMotion: 'reduce' })
    // The development build of Vue keeps all components for its tools, unless these are there.
    await phone.addInitScript(() => Object.assign(window, { __VUE_DEVTOOLS_GLOBAL_HOOK__: { emit() {} } }))
    await phone.reload()
    await ready()
    await visit(3)
    const before = await weigh()
    await visit(50)
    const after = await weigh()
    expect(after.nodes - before.nodes).toBeLessThan(100)
    expect(after.jsEventListeners - before.jsEventListeners).toBeLessThan(10)
  })
})
