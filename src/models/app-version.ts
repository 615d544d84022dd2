/** An update package that testers may install. */
export interface AppVersion {
  version: string
  createTime: string
  url: string
}
