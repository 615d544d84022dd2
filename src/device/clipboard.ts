import { inContainer } from './container'
import { type TapOffer, tapMissing, withTap } from './fresh-tap'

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
  if (!copied) throw tapMissing()
}

/** Copies a text. False if the browser wants another tap for that and the user declines the `offer`. */
export async function copyText(text: string, offer: TapOffer): Promise<boolean> {
  if (inContainer()) {
    const { Clipboard } = await import('@capacitor/clipboard')
    await Clipboard.write({ string: text })
    return true
  }
  return withTap(async () => {
    try {
      await navigator.clipboard.writeText(text)
    } catch {
      copySelection(text)
    }
  }, offer)
}
