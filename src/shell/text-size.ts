const LARGEST = 1.4

/** Sets `--text-scale` to the text size that the user has chosen on the phone, up to what the pages have room for. */
export function followTextSize() {
  const probe = document.createElement('span')
  probe.style.font = '-apple-system-body' // 17px on a phone that has it, unless the user chose otherwise
  const usual = probe.style.font ? 17 : 16
  document.body.append(probe)
  const scale = parseFloat(getComputedStyle(probe).fontSize) / usual
  probe.remove()
  document.documentElement.style.setProperty('--text-scale', String(Math.min(LARGEST, Math.max(1, scale))))
}
