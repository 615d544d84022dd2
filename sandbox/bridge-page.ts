/*
 * Writes the HTML of a page that is embedded in the app and talks to its parent window. Each
 * button posts one message, wrapped in an array, and the app answers by calling one of three
 * window functions, directly or through a message, which writes a line to the output. The address
 * of the sale is worked out from the world when the page is made, while expressions with location
 * or here are evaluated in the browser. The messages stand in double-quoted onclick attributes, so
 * their own strings have single quotes.
 */
import type { World } from './store/world.ts'
import { stamp } from './utils/time.ts'

/**
 * Gives JavaScript source and not an address: the browser evaluates it on a click, because the
 * origin is known there. For flap-black-gold the text is location.origin +
 * '/storage/goods/flap-black-gold/0.jpg'.
 */
const photo = (name: string) => `location.origin + '/storage/goods/${name}/0.jpg'`
const product = photo('flap-black-gold')

/** The messages that an embedded page can send to the app, each with the label of its button. */
const calls: [label: string, message: string][] = [
  ['打开商品', `{ event: 'Push', url: 'pages/good/detail/detail?id=1' }`],
  ['打开网页', `{ event: 'Push', url: here + '#next' }`],
  ['打开网页，不能侧滑返回', `{ event: 'Push', url: here + '#locked', bgColor: '#f3f5f5', disableGesturePop: true }`],
  ['返回', `{ event: 'Pop' }`],
  ['返回两页', `{ event: 'Pop', delta: 2 }`],
  ['回到首页再打开', `{ event: 'PopToHomeAndPush', url: here + '#home' }`],
  ['复制', `{ event: 'CopyContentToPastedboard', content: '来自网页的内容' }`],
  ['更新网页', `{ event: 'AppUpdateElement', page: location.pathname, element: 'remove_1' }`],
  ['刷新赠品', `{ event: 'AppUpdateElement', page: 'gift-list' }`],
  ['刷新分销状态', `{ event: 'AppUpdateElement', page: 'refresh_distribution_state' }`],
  ['扫码', `{ event: 'ScanQR' }`],
  ['保存图片', `{ event: 'SavePhotos', photos: [${product}] }`],
  ['保存图片和视频', `{ event: 'SavePhotosAndVideos', photos: [${product}], videos: [] }`],
  ['分享链接', `{ event: 'OnekeyShare', title: '好物分享', url: here, content: '一个网页', pic_url: ${product} }`],
  ['分享图片', `{ event: 'SharePictures', pictures: [${product}], content: '好物分享' }`],
  ['支付宝支付', `{ event: 'AliPay', info: 'order=1' }`],
  ['在浏览器中打开', `{ event: 'OpenUrl', url: here }`],
  ['95分订单', `{ event: 'Push', url: location.origin + '/embed/vnx/mobile/fen_orders' }`],
  ['95分开单', `{ event: 'Push', url: sale }`],
]

/** The address of the sales form for a sale on the 95分 channel, as the channel's page opens it. */
function fenSale({ merchants: [merchant] }: World) {
  // The first merchant needs a good that was sold on the fen channel, a group of channels and a
  // customer. The exclamation marks check nothing at run time, so making the page throws if one of
  // them is missing.
  const { id, sellPrice } = merchant!.goods.find(({ soldOn }) => soldOn.has('fen'))!
  const [group] = merchant!.saleChannels
  const [buyer] = merchant!.customers
  const query = {
    fenOrderNo: 'F20261',
    customerCode: buyer!.codeName,
    randomkey: '1',
    saleTime: stamp().slice(0, 10),
    fenProductInfos: JSON.stringify({ productCode: id, count: 1, finalPrice: sellPrice }),
  }
  // URLSearchParams encodes the JSON of the product, whose quotes and braces would otherwise stand
  // bare in the address.
  return `pages/sell/edit/edit?saleChannel2Code=${group!.id}&saleChannel2Code=${group!.children[0]!.id}&${new URLSearchParams(query)}`
}

/** An embedded page at /embed/bridge, for trying all messages by hand. */
export const bridgePage = (
  world: World,
) => `<!doctype html><html lang="zh"><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>网页与应用</title>
<style>
  body { margin: 0; padding: 20px; color: #323232; font: 15px/1.5 system-ui }
  h1 { margin: 0 0 16px; font-size: 20px }
  main { display: grid; grid-template-columns: 1fr 1fr; gap: 10px }
  button { padding: 11px 4px; border: 0; border-radius: 8px; background: #e9f8f7; color: #1d8f89; font: inherit }
  output { display: block; min-height: 48px; margin-bottom: 16px; padding: 12px; border-radius: 8px; background: #f3f5f5; white-space: pre-line; overflow-wrap: anywhere }
</style>
<h1>网页与应用</h1>
<output></output>
<main>${calls.map(([label, message]) => `<button onclick="tell(${message})">${label}</button>`).join('\n')}</main>
<script>
  const here = location.origin + location.pathname
  const sale = ${JSON.stringify(fenSale(world))}
  const tell = (message) => parent.postMessage([message], '*')
  const write = (line) => document.querySelector('output').append(line + '\\n')
  write(/[?&]token=./.test(location.href) ? '已登录' : '未登录')

  // The functions that the app calls. In browsers the call arrives as a message.
  for (const name of ['setScanQRResult', 'setPayResult', 'updateElement']) window[name] = (text) => write(name + '：' + text)
  addEventListener('message', ({ source, data }) => source === parent && window[data.call]?.(data.text))
</script>`
