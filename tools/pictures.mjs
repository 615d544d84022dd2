// Makes the icon table, the pictures under public/static and the installed app's icon: `node tools/pictures.mjs [part of an address]`.
// To add one, add its line to pictures/icons.mjs or pictures/list.mjs; pictures of the app's own pages stand in pictures/guidance.mjs.
// Name its address then: with the fonts of another machine all others would come out a little different.
import { mkdirSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import { fileURLToPath } from 'node:url'
import { chromium } from 'playwright-core'
import sharp from 'sharp'
import { needBrowser } from './tests/browser.mjs'
import { drawIcon } from './pictures/drawing.mjs'
import { photographPages } from './pictures/guidance.mjs'
import { icons } from './pictures/icons.mjs'
import { launchPictures, pictures } from './pictures/list.mjs'

process.chdir(fileURLToPath(new URL('..', import.meta.url)))
const wanted = process.argv[2] ?? ''

const encoded = (markup) => markup.replace(/[#<>]/g, encodeURIComponent)
const onePath = /^<path fill='#000' d='([^']+)'\/>$/
const entries = Object.keys(icons).map((name) => {
  const markup = drawIcon(name)
  const [, path] = onePath.exec(markup) ?? []
  return `  '${name}': ${path ? `path('${path}')` : `picture("${encoded(markup)}")`},\n`
})
writeFileSync(
  'src/components/icon/icons.ts',
  `// Made by tools/pictures.mjs from tools/pictures/icons.mjs.
const picture = (markup: string) => \`data:image/svg+xml,${encoded("<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 24 24'>")}\${markup}${encoded('</svg>')}\`
const path = (area: string) => picture(\`${encoded("<path fill='#000' d='${area}'/>")}\`)

/** The app's icons. What is black takes the colour that a page asks for. */
export const Icons = {
${entries.join('')}}
`,
)

const browser = await chromium.launch({ executablePath: needBrowser() })
const files = {
  ...Object.fromEntries(Object.entries(pictures).map(([address, picture]) => [`public/static/${address}`, picture])),
  ...launchPictures,
}
const list = Object.entries(files).filter(([file]) => file.includes(wanted))
let bytes = 0

async function draw(page) {
  for (let next; (next = list.shift());) {
    const [file, { width, height, html, scale = 1.5, smooth = false }] = next
    await page.setViewportSize({ width: Math.round(width * scale), height: Math.round(height * scale) })
    await page.setContent(
      `<style>html{zoom:${scale}}body{margin:0;font-family:'PingFang SC','Noto Sans CJK SC',sans-serif}svg{display:block}</style>${html}`,
    )
    await page.evaluate(() => Promise.all([...document.images].map((image) => image.decode())))
    const drawn = sharp(await page.screenshot({ omitBackground: true }))
    mkdirSync(dirname(file), { recursive: true })
    const { size } = await (
      file.endsWith('.jpg')
        ? drawn.flatten().jpeg({ quality: 80, mozjpeg: true })
        : drawn.png({ palette: !smooth, quality: 90, effort: 10, compressionLevel: 9 })
    ).toFile(file)
    bytes += size
  }
}
let count = list.length
await Promise.all(Array.from({ length: 4 }, async () => draw(await browser.newPage())))
for (const [address, picture] of await photographPages(browser, wanted)) {
  mkdirSync(dirname(`public/static/${address}`), { recursive: true })
  writeFileSync(`public/static/${address}`, picture)
  bytes += picture.length
  count++
}
await browser.close()
console.log(`${entries.length} icons, ${count} pictures (${Math.round(bytes / 1024)} kB)`)
