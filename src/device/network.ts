/** The servers' codes for the kind of connection. */
export const NetworkType = { unknown: 0, none: 1, wifi: 2, cellular: 3, ethernet: 4 }

export const isOffline = () => !navigator.onLine
/** Apple's browsers only tell whether there is a connection. */
export function getNetworkType(): number {
  if (isOffline()) return NetworkType.none
  const { connection } = navigator as Navigator & { connection?: { type?: string } }
  return NetworkType[connection?.type as keyof typeof NetworkType] ?? NetworkType.unknown
}
