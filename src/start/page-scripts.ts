import { readFile } from '@/device/read-file'

let scripts: Record<string, string[]> = {}
const arrived = new Set<string>()

/**
 * Reads what the build has written down of the scripts that are loaded later, and tries until it's there. The development
 * server has no such list.
 */
export async function readScriptList() {
  const list = document.querySelector<HTMLLinkElement>('link[rel=page-scripts]')
  try {
    if (list) scripts = JSON.parse(await (await readFile(list.href)).text())
  } catch (error) {
    console.info(error)
    setTimeout(readScriptList, 5000)
  }
}

async function fetchScript(href: string) {
  if (arrived.has(href)) return
  const { type } = await readFile(href)
  // A network that wants a sign-in first answers a page of its own, as if all was well.
  if (!type.includes('javascript')) throw new Error(`${href} answered "${type}"`)
  arrived.add(href)
}
/**
 * Waits until the browser has all scripts that a page, or a script that is loaded later, needs, and only then imports
 * them. Older browsers remember for good that an import has failed, and WebKit that a preload has: after a lost connection
 * no other try would bring the page. All at once, because each file names the next, and many servers are asked again
 * about each.
 */
export async function fetchScripts(name: string) {
  const needed = scripts[name] ?? []
  await Promise.all(needed.map(fetchScript))
  for (const href of needed) import(/* @vite-ignore */ href).catch(() => {}) // who needs them is told
}

/** Further addresses of scripts that couldn't be imported under the last one, such as those that got lost at the start. */
const addresses = new Map<string, string>()
/** The build lets it load what the app's scripts import later (`tools/build/page-bundles.ts`). */
async function bring(href: string): Promise<unknown> {
  await fetchScripts(href)
  try {
    return await import(/* @vite-ignore */ addresses.get(href) ?? href)
  } catch (error) {
    addresses.set(href, `${href}?${Date.now()}`)
    throw error
  }
}
Object.assign(globalThis, { bring })
