// Lists every route and whether its page is built.
import { existsSync } from 'node:fs'
import { runnerImport } from 'vite'

const { routes } = (await runnerImport('/src/pages.ts')).module
const built = routes.filter(({ path }) => existsSync(`src/${path}.vue`))
for (const route of routes) console.log(built.includes(route) ? 'built  ' : 'missing', route.path)
console.log(`${routes.length} routes: ${built.length} built, ${routes.length - built.length} missing`)
