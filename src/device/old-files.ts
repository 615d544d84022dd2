import { system } from './system'

/** The folder of files that the app has handed to others. */
export const SHARED_FILES = 'shared'

/** Deletes the files of former starts that nobody needs any more. */
export async function removeOldFiles() {
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  const remove = (path: string, directory: typeof Directory.Cache | typeof Directory.External) =>
    Filesystem.rmdir({ path, directory, recursive: true }).catch(() => {}) // most often there is none
  await remove(SHARED_FILES, Directory.Cache)
  // Photos that the camera took for a form: Android's container never deletes them.
  if (system.platform === 'android') await remove('Pictures', Directory.External)
}
