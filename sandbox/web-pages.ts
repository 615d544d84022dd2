/*
 * Serves small HTML pages by path. The bridge paths are registered before the catch-all, which
 * would otherwise answer them too, and `world` is called per request, so the page is built from
 * the current world.
 */
import { Hono } from 'hono'
import { bridgePage } from './bridge-page.ts'
import type { World } from './store/world.ts'

const texts: Record<string, [title: string, text: string]> = {
  '/embed/agreement': ['用户协议', '这是沙盒中的示例协议。正式环境会显示完整的用户协议。'],
  '/embed/privacy': ['隐私协议', '这是沙盒中的示例协议。正式环境会显示完整的隐私协议。'],
  '/embed/release-notes': ['更新日志', '这是沙盒中的示例页面。正式环境会在这里列出每个版本的更新。'],
  '/market/public/index.html': ['找货查价', '这是沙盒中的示例页面。正式环境会在这里查找同行的商品和价格。'],
}

/** Stand-ins for the web pages that the app opens. They only say which page it would be. */
export const webPages = (world: () => World) =>
  new Hono()
    .on('GET', ['/bridge', '/vnx/mobile/fen_orders'], (c) => c.html(bridgePage(world())))
    .get('*', (c) => {
      // An unlisted path gets a general title and text with a normal response, not an error.
      const [title, text] = texts[c.req.path] ?? ['示例网页', '正式环境会在这里显示对应的网页。']
      return c.html(`<!doctype html><html lang="zh"><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>${title}</title>
<body style="font:16px/1.7 system-ui;padding:24px;color:#333"><a href="javascript:parent.postMessage([{event:'Pop'}],'*')" style="color:#37c2bb;text-decoration:none">‹ 返回</a>
<h1 style="font-size:20px">${title}</h1><p>${text}</p>`)
    })
