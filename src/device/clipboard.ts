import { inContainer } from './container'

/** Copies by a selection, which works without the right to the clipboard, but only shortly after a tap. */
function copySelection(text: string) {
  const field = document.createElement('textarea')
  field.value = text
  field.readOnly = true // no keyboard
  field.style.cssText = 'position:fixed;top:0;opacity:0'
  document.body.append(field)
  field.select()
  const copied = document.execCommand('copy')
  field.remove()
  if (!copied) throw new Error('the browser refuses to copy')
}

export async function copyText(text: string): Promise<void> {
  if (inContainer()) {
    const { Clipboard } = await import('@capacitor/clipboard')
    return Clipboard.write({ string: text })
  }
  try {
    await navigator.clipboard.writeText(text)
  } catch {
    copySelection(text)
  }
}
