/** What the object store asks of an upload. */
export interface UploadToken {
  token: string
  /** The public address of what has been uploaded. */
  host: string
  /** When the token expires, in seconds since 1970. */
  lastdate: number
}
