/*
 * Reports the installed version as both the newest and the minimum one, and answers the list of
 * versions with an empty page.
 */
import { version as installed } from '@/configs/version'
import { paged, type OpenOperations, type Paging } from '../operations.ts'

/** Nothing newer than the app itself. */
const newest = `${installed.name}-${installed.code}`

export const version: OpenOperations = {
  'GET /api/Open/GetAppVersion': () => ({ version: newest, minVersion: newest, updateWay: 2, url: '', popupContent: '' }),
  '/api/Open/GetAppVersionList': (query: Paging) => paged([], query),
}
