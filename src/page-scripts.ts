let scripts: Record<string, string[]> = {}

/** Reads what the build has written down of each page's scripts. The development server has no such list. */
export async function readPageScripts() {
  const list = document.querySelector<HTMLLinkElement>('link[rel=page-scripts]')
  if (list) scripts = await (await fetch(list.href)).json()
}

/**
 * Imports all scripts of a page at once. The browser alone would ask for them one after the other, as each file names
 * the next. Links that preload them would do the same, but WebKit remembers for good that a preload has failed: neither
 * another try nor a reload would bring the page.
 */
export function fetchScripts(path: string) {
  for (const href of scripts[path] ?? []) import(/* @vite-ignore */ href).catch(() => {}) // who opens the page is told
}
