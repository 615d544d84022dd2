// Fails on the address of a page that the route table doesn't have, wherever one is written: in a call, a table or a template.
import { readFileSync, readdirSync } from 'node:fs'
import { runnerImport } from 'vite'

const { routes } = (await runnerImport('/src/pages.ts')).module
const known = routes.map(({ path }) => path)
/** Pages of the mini-programs in which customers confirm a price and look one up, and in which peers' goods are shown. */
const elsewhere = [
  'pages/recycles/show/show',
  'pages/consigns/show/show',
  'pages/detail/detail',
  'pages/product-detail/index',
  'pages/shop-products/index',
]

const value = String.raw`\$\{(?:[^{}]|\{[^{}]*\})*\}`
const addresses = new RegExp(String.raw`['"\`]/?(pages/(?:${value}|[^'"\`?$\s])+)`, 'g')
/** A part that is only known when the code runs stands for anything. */
const has = (address) => {
  const pattern = new RegExp(`^${address.replace(new RegExp(value, 'g'), '.*')}$`)
  return [...known, ...elsewhere].some((path) => pattern.test(path))
}

const files = ['src', 'sandbox'].flatMap((folder) =>
  readdirSync(folder, { recursive: true }).map((name) => `${folder}/${name}`),
)
for (const file of files.filter((name) => /\.(ts|vue)$/.test(name) && !/\btest(ing)?\.ts$/.test(name))) {
  for (const [index, line] of readFileSync(file, 'utf8').split('\n').entries()) {
    for (const [, address] of line.matchAll(addresses)) {
      if (has(address)) continue
      console.error(`${file}:${index + 1}: there is no page ${address}`)
      process.exitCode = 1
    }
  }
}
