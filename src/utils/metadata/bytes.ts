/**
 * Reads, compares and builds arrays of bytes for code that takes files apart, with one character
 * code from 0 to 255 for each byte.
 */
export type Bytes = Uint8Array<ArrayBuffer>

/**
 * Offset and length go along, because a subarray shares the buffer of its whole file.
 */
export const viewOf = ({ buffer, byteOffset, byteLength }: Bytes) => new DataView(buffer, byteOffset, byteLength)
/** Bytes as a text, for comparing names inside files. */
export const textAt = (bytes: Bytes, from: number, length: number) =>
  String.fromCharCode(...bytes.subarray(from, from + length))
export const startsWith = (bytes: Bytes, text: string) => textAt(bytes, 0, text.length) === text
export const bytesOf = (text: string): Bytes => Uint8Array.from(text, (letter) => letter.charCodeAt(0))
export const joined = (...parts: Bytes[]): Bytes => {
  const whole = new Uint8Array(parts.reduce((sum, { length }) => sum + length, 0))
  let at = 0
  for (const part of parts) {
    whole.set(part, at)
    at += part.length
  }
  return whole
}
