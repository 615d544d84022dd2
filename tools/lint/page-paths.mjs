// Reports addresses of pages that aren't in the route table, in calls, tables and templates.
import { readFileSync, readdirSync } from 'node:fs'
import { runnerImport } from 'vite'

const { routes } = (await runnerImport('/src/pages.ts')).module
const known = routes.map(({ path }) => path)
/** Pages of the mini-programs, which aren't part of this app. */
const elsewhere = [
  'pages/recycles/show/show',
  'pages/consigns/show/show',
  'pages/detail/detail',
  'pages/product-detail/index',
  'pages/shop-products/index',
]

const value = String.raw`\$\{(?:[^{}]|\{[^{}]*\})*\}`
const addresses = new RegExp(String.raw`['"\`]/?(pages/(?:${value}|[^'"\`?$\s])+)`, 'g')
/** A part that is only known when the code runs matches anything. */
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
