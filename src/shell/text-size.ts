const LARGEST = 1.4

/** Tells the styles how much larger than usual the user wants texts, within what the screens can hold. */
export function followTextSize() {
  const probe = document.createElement('span')
  probe.style.font = '-apple-system-body' // 17px on a phone that has it, unless the user chose otherwise
  const usual = probe.style.font ? 17 : 16
  document.body.append(probe)
  const scale = parseFloat(getComputedStyle(probe).fontSize) / usual
  probe.remove()
  document.documentElement.style.setProperty('--text-scale', String(Math.min(LARGEST, Math.max(1, scale))))
}
