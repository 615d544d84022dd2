let scripts: Record<string, string[]> = {}

/** Reads what the build has written down of each page's scripts. The development server has no such list. */
export async function readPageScripts() {
  const list = document.querySelector<HTMLLinkElement>('link[rel=page-scripts]')
  if (list) scripts = await (await fetch(list.href)).json()
}

/** Asks for all scripts of a page at once. The browser alone would load its styles, then its script, then what that imports. */
export function fetchScripts(path: string) {
  for (const href of scripts[path] ?? [])
    document.head.append(Object.assign(document.createElement('link'), { rel: 'modulepreload', crossOrigin: '', href }))
  delete scripts[path]
}
