/**
 * The app's icons, 24 by 24, by the names that its code uses. An entry is
 * - the name of a picture in the TDesign icon set, or
 * - { set, opacity }: such a picture that is only hinted at, or
 * - { line, fill }: an own drawing, lines with the set's pen and areas, or
 * - { own }: markup that keeps its own colours.
 */
const tick = 'm7.6 12.1l3.1 3.1l5.8-5.9'
const box = 'M6 3h12a3 3 0 0 1 3 3v12a3 3 0 0 1-3 3H6a3 3 0 0 1-3-3V6a3 3 0 0 1 3-3z'
const checked = (colour) =>
  `<path fill='${colour}' d='${box}'/><path fill='none' stroke='#fff' stroke-width='2' stroke-linecap='round' stroke-linejoin='round' d='${tick}'/>`

const yen = 'M8.5 7l3.5 4.5L15.5 7M12 11.5V17M9 12.5h6'
const coin = { line: 'M20.6 12.5A8.5 8.5 0 1 0 12.5 20.6M9.2 8l2.9 3.7L15 8M12.1 11.7v4.3M9.7 12.8h4.8' }
const turning = 'M3.5 9.5A9 9 0 0 1 19 6.3M20 2.5v4.5h-4.5M20.5 14.5A9 9 0 0 1 5 17.7M4 21.5V17h4.5'
const house = 'M3 21V8.5L12 3.5l9 5V21'
const ribbon = 'M8.5 14.5L7 22l5-2.5l5 2.5l-1.5-7.5'
const carets = (up, down) => ({
  own: `<path fill='${up}' d='M12 4l5 6H7z'/><path fill='${down}' d='M12 20l-5-6h10z'/>`,
})
const [grey, primary] = ['#b9c0c2', '#37c2bb']

/** The product's logo: a V of two facets with a stone. */
const facets = ['M2 5h5.6L12 15.2V21h-2.4z', 'M22 5h-5.6L12 15.2V21h2.4z', 'M12 2.6l3 3.4l-3 4.6L9 6z']
const logo = (content = () => '') => ({
  own: ['#37c2bb', '#1f9e98', '#f2b15c']
    .map((colour, at) => `<path fill='${colour}' d='${facets[at]}'>${content(at)}</path>`)
    .join(''),
})

export const icons = {
  add: 'add',
  'add-circle': 'add-circle',
  'add-circle-filled': 'add-circle-filled',
  alarm: 'alarm',
  'alarm-filled': 'alarm-filled',
  app: 'app',
  'arrow-down': 'arrow-down',
  attach: 'attach',
  batch: 'fact-check',
  bell: 'notification',
  boxline: 'view-agenda',
  bulletpoint: 'bulletpoint',
  calendar: 'calendar',
  call: 'call',
  'call-filled': 'call-filled',
  camera: 'camera',
  caret: carets(grey, grey),
  'caret-double-down': 'chevron-down-double',
  'caret-double-up': 'chevron-up-double',
  'caret-down': { fill: 'M4.5 8h15L12 17z' },
  'caret-down-active': carets(grey, primary),
  'caret-up-active': carets(primary, grey),
  cart: 'cart',
  check: 'check',
  'check-circle': 'check-circle',
  checkbox: { line: box, pen: 1.6 },
  'checkbox-checked': { fill: `${box}M7.6 10.7L6.2 12.1L10.7 16.6L17.9 9.3L16.5 7.9L10.7 13.8z` },
  'checkbox-checked-orange': { own: checked('#ff5810') },
  'checkbox-in': { fill: `${box}M7 11v2H17V11z` },
  'chevron-bold': { line: 'M15 5.5L8.5 12l6.5 6.5', pen: 3 },
  'chevron-circle': 'chevron-right-circle',
  'chevron-down': 'chevron-down',
  'chevron-left': 'chevron-left',
  clock: 'time',
  close: 'close',
  'close-circle': 'close-circle',
  'cloud-download': 'cloud-download',
  copy: 'copy',
  'cross-circle': { set: 'close-circle-filled', opacity: 0.35 },
  crown: { line: 'M3 7l4.5 4L12 5l4.5 6L21 7l-2 12H5z' },
  'crown-filled': { fill: 'M2 5.5L7.5 10L12 3.5L16.5 10L22 5.5L19.5 20h-15z' },
  delete: 'delete',
  'delete-circle': 'minus-circle',
  'delete-circle-filled': 'minus-circle-filled',
  'delete-circle2': 'close-circle-filled',
  download: 'download',
  edit1: 'edit',
  edit2: 'edit-2',
  'error-circle': 'error-circle',
  eye1: 'browse',
  eye2: 'browse',
  'eye-invisible2': 'browse-off',
  fall: 'arrow-down',
  female: 'gender-female',
  'file-refresh': 'file-restore',
  filter: 'filter',
  'flag-filled': 'flag-filled',
  fork: 'fork',
  gift: 'gift',
  goodschange: {
    line: 'M4 8h16v13H4zM8.5 8V6a3.5 3.5 0 0 1 7 0v2M8 12.8h7.5M13.5 10.8l2 2M16 16.8H8.5M10.5 18.8l-2-2',
    pen: 1.8,
  },
  goodsreturn: { line: 'M4 8h16v13H4zM8.5 8V6a3.5 3.5 0 0 1 7 0v2M15.5 14.5H9M11.5 11.5l-3 3l3 3' },
  history: 'history',
  'info-circle': 'info-circle',
  internet: 'internet',
  label: 'tag',
  layers: 'layers',
  like: 'thumb-up',
  loading: 'loading',
  'lock-on': 'lock-on',
  logout: 'logout',
  man: 'gender-male',
  medal: { line: `M18 9a6 6 0 1 1-12 0a6 6 0 0 1 12 0z${ribbon}` },
  'money-circle-add': { line: `${coin.line}M18.5 15.5v6M15.5 18.5h6` },
  'money-circle-delete': { line: `${coin.line}M15.5 18.5h6` },
  moneychange: { line: `${turning}${yen}` },
  more: 'ellipsis',
  order: 'assignment',
  ordererror: 'assignment-error',
  palacegrid: 'grid-view',
  print: 'print',
  qrcode: 'qrcode',
  'question-circle': 'help-circle',
  'question-circle-filled': 'help-circle-filled',
  refresh: 'refresh',
  remove: 'remove',
  rise: 'arrow-up',
  sample: 'template',
  'sample-pitch': 'template-filled',
  scan: 'scan',
  'scanning-gun': {
    line: 'M2.5 4H13l3 2v3.5l-3 2H2.5zM4.5 11.5L6 21h4.5L9.2 11.5M19.5 4.8l1.8-1M20 7.8h2M19.5 10.8l1.8 1',
  },
  search: 'search',
  setting: 'setting-1',
  shampoo: { line: 'M6 10h12v11H6zM9 10V7h6v3M12 7V3M12 3H7.5M12 13.5v4M10 15.5h4' },
  share1: 'share-1',
  share2: 'share',
  shop: 'shop-1',
  shopbag: 'shop',
  starchange: { line: turning, fill: 'M12 6.8l1.5 3.3l3.6.4l-2.7 2.4l.8 3.5L12 14.6l-3.2 1.8l.8-3.5L6.9 10.5l3.6-.4z' },
  stock: { line: `${house}M7.5 21v-9h9v9M7.5 16.5h9` },
  store: 'store',
  truck: {
    line: 'M14 16V5H2v11.5h2.5M9.5 16.5h5M14 9h4.5l3.5 4v3.5h-2.5M9.5 17a2.5 2.5 0 1 1-5 0a2.5 2.5 0 0 1 5 0zM19.5 17a2.5 2.5 0 1 1-5 0a2.5 2.5 0 0 1 5 0z',
  },
  user: 'user',
  'user-star': 'user-vip',
  video: 'play-circle',
  'view-list': 'view-list',
  'vnx-icon': logo(),
  'vnx-icon-loading': logo(
    (at) =>
      `<animate attributeName='opacity' values='.2;1;1;.2;.2' keyTimes='0;.25;.6;.85;1' begin='${at * 0.16 - 0.4}s' dur='1.4s' repeatCount='indefinite'/>`,
  ),
  wallet: 'wallet',
  warehouseswap: { line: `${house}M7.5 13h8M13.5 10.5L16 13M16.5 17.5h-8M10.5 20L8 17.5` },
  wechat: 'logo-wechat-stroke',
  'wechat-filled': 'logo-wechat',
}

/** Icons that only pictures need. */
export const signs = {
  bag: { line: 'M4.5 9h15L21 21H3zM8 9V7.5a4 4 0 0 1 8 0V9M12 13v2' },
  'bag-search': {
    line: 'M20 10V8H4v13h7M8.5 8V6a3.5 3.5 0 0 1 7 0v2M19.5 16.5a3 3 0 1 1-6 0a3 3 0 0 1 6 0zM18.7 18.7l2.8 2.8',
  },
  'price-tag': { line: 'M5 8.5L12 2.5l7 6V21.5H5zM9 9.5l3 3.8l3-3.8M12 13.3v4.5M9.5 14.5h5' },
  'stock-in': { line: 'M7 10H3v11h18V10h-4M12 2.5V15M8 11.5l4 4l4-4' },
  'price-search': {
    line: 'M17.5 10.5a7 7 0 1 1-14 0a7 7 0 0 1 14 0zM15.7 15.7l5 5M8 7.5l2.5 3l2.5-3M10.5 10.5v4M8.5 11.5h4',
  },
}
