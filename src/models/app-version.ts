/** An update package that testers may install. */
export interface AppVersion {
  id: string
  version: string
  createTime: string
  url: string
}
