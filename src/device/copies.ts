import { Directory, Encoding, Filesystem } from '@capacitor/filesystem'
import { type Values, inAllPlaces } from './places'

const fileOf = (key: string) => ({ path: `kept/${key}`, directory: Directory.Library })

/** Keeps copies in files: an iPhone that is short of space may clear the database of a web view. */
export const copiesBeside = (values: Values): Values => ({
  async read(key) {
    const text = await values.read(key).catch(console.error)
    if (text !== undefined) return text
    const copy = await Filesystem.readFile({ ...fileOf(key), encoding: Encoding.UTF8 }).catch(() => undefined)
    return copy?.data as string | undefined
  },
  write(key, text) {
    const copy = { ...fileOf(key), data: text, encoding: Encoding.UTF8, recursive: true }
    return inAllPlaces(values.write(key, text), Filesystem.writeFile(copy))
  },
  remove: (key) =>
    inAllPlaces(
      values.remove(key),
      Filesystem.deleteFile(fileOf(key)).catch(() => {}), // a value from before the copies has none
    ),
})
