let scripts: Record<string, string[]> = {}

/** Reads what the build has written down of each page's scripts. The development server has no such list. */
export async function readPageScripts() {
  const list = document.querySelector<HTMLLinkElement>('link[rel=page-scripts]')
  if (list) scripts = await (await fetch(list.href)).json()
}

/**
 * Requests all scripts and styles of a page at once. The browser alone would request them one after the other, as each
 * file names the next.
 */
export function fetchScripts(path: string) {
  for (const href of scripts[path] ?? [])
    document.head.append(Object.assign(document.createElement('link'), { rel: 'modulepreload', crossOrigin: '', href }))
  delete scripts[path]
}
