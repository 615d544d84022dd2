import { QiniuUploadUrl } from '@/configs'
import { removeLocalFile } from '@/device/files'
import { readFile } from '@/device/read-file'
import { newId } from '@/device/new-id'
import { awaitAnswer } from '@/device/server-call'
import type { UploadToken } from '@/models/upload'
import { createQueue } from '@/shell/queue'
import { unknownFormat, withoutMetadata } from '../metadata'
import { showToast } from '../toast'
import { session } from './session'
import { RequestFailure, noAnswer, report } from './transport'
import type { ApiResponse } from './types'

const TIMEOUT = 120_000

/**
 * Gets the part that has been sent so far, in percent. If it answers false, nothing more is sent. Whoever follows an
 * upload can wait for a large file on a slow line: the time limit then counts from the last part that went through.
 */
export type UploadProgress = (event: { progress: number }) => unknown

const stopped = new Error('the file is no longer wanted')

/** Uses XMLHttpRequest, because `fetch` doesn't report its progress. */
function sendForm(form: FormData, onProgress?: UploadProgress): Promise<{ status: number; body: string }> {
  return new Promise((resolve, reject) => {
    const call = new XMLHttpRequest()
    call.open('POST', QiniuUploadUrl)
    call.timeout = TIMEOUT
    const begun = performance.now()
    if (onProgress)
      call.upload.onprogress = ({ loaded, total }) => {
        call.timeout = performance.now() - begun + TIMEOUT // browsers count it from the beginning
        if (onProgress({ progress: total && Math.round((loaded / total) * 100) }) === false) call.abort()
      }
    call.onabort = () => reject(stopped)
    call.onload = () => resolve({ status: call.status, body: call.responseText })
    call.onerror = () => reject(noAnswer('the connection failed'))
    call.ontimeout = () => reject(noAnswer('TimeoutError'))
    call.send(form)
  })
}

/**
 * Uploads a file to the object store under a new name, and resolves with its public address. There anybody can read it,
 * so it doesn't tell where it was taken.
 */
export async function upload(
  file: Blob,
  { token, host }: UploadToken,
  onProgress?: UploadProgress,
): Promise<ApiResponse<string> & { data: string }> {
  try {
    const form = new FormData()
    form.append('token', token)
    form.append('key', newId())
    form.append('file', await withoutMetadata(file))
    const { status, body } = await awaitAnswer(sendForm(form, onProgress))
    if (status !== 200) throw new RequestFailure(status, body)
    const { key } = JSON.parse(body)
    if (!key) throw new Error('the object store has named no key')
    return { code: 200, msg: 'ok', data: `${host}/${key}` }
  } catch (error) {
    if (error instanceof RequestFailure) report(error, '/api/Open/UploadFile')
    else if (error !== stopped)
      showToast({ message: error === unknownFormat ? '不支持该文件格式' : '上传失败，请重试' })
    throw error
  }
}

const store = async (file: Blob, onProgress?: UploadProgress) => upload(file, await session.uploadToken(), onProgress)

/** In bytes: photos of new phones have several times that, for which a shop with poor reception would wait minutes. */
const LARGE = 1_500_000
/** In pixels: enough to zoom in on a bag's stamp. */
const SHORT_SIDE = 1920

/** A phone may not have the memory to decode all photos that were chosen together. */
const inTurn = createQueue()
/** Makes a smaller JPEG. If this phone can't read the picture, the original is uploaded. */
async function toJpeg(path: string, picture: Blob) {
  const { recompressImage } = await import('@/device/images')
  const convert = () => recompressImage(path, { quality: 80, shortSide: SHORT_SIDE })
  const converted = await inTurn(convert).catch(console.info)
  return converted ? readFile(converted).finally(() => removeLocalFile(converted)) : picture
}

/** Uploads the picture of a local path. The path stays valid, so that a failed upload can be repeated. */
export async function uploadFile(path: string, onProgress?: UploadProgress) {
  const picture = await readFile(path)
  // Few browsers show these formats of phones, and a drawing may hold a photo with its place.
  const isRare = /(hei[cf]|tiff?|dng|svg(\+xml)?)$/i
  const isLarge = picture.type === 'image/jpeg' && picture.size > LARGE
  return store(
    isRare.test(picture.type) || isRare.test(path) || isLarge ? await toJpeg(path, picture) : picture,
    onProgress,
  )
}
/** Uploads the video of a local path. */
export const uploadVideo = async (path: string, onProgress?: UploadProgress) => store(await readFile(path), onProgress)
