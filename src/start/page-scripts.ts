let scripts: Record<string, string[]> = {}
const arrived = new Set<string>()

/** Reads what the build has written down of the scripts that are loaded later. The development server has no such list. */
export async function readScriptList() {
  const list = document.querySelector<HTMLLinkElement>('link[rel=page-scripts]')
  if (list) scripts = await (await fetch(list.href)).json()
}

async function fetchScript(href: string) {
  if (arrived.has(href)) return
  const answer = await fetch(href)
  if (!answer.ok) throw new Error(`${href} answered ${answer.status}`)
  await answer.arrayBuffer()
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

/** The build lets it load what the app's scripts import later (`tools/build/page-bundles.ts`). */
async function bring(href: string): Promise<unknown> {
  await fetchScripts(href)
  return import(/* @vite-ignore */ href)
}
Object.assign(globalThis, { bring })
