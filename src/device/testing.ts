import type { PrinterRoom } from './printer-room'

/** Printers for tests: one printer that runs out of paper once, after `paper` labels. `labels` has what it printed. */
export function testRoom(paper = Infinity): PrinterRoom & { labels: string[] } {
  let connected: string | null = 'B3S'
  const labels: string[] = []
  function isOut() {
    if (labels.length !== paper) return false
    paper = Infinity
    return true
  }
  return {
    labels,
    state: async () => ({ bluetooth: [{ name: 'B3S', address: '1' }], wifi: [], connected, trouble: isOut() ? 2 : 0 }),
    connect: async (name) => void (connected = name),
    print: async ({ picture }) => void labels.push(atob(picture.split(',')[1]!)),
  }
}
