/** A code that a customer scans to pay. */
export interface CollectionQrCode {
  /** The text in the code. */
  qrCodeUrl: string
  payAmount: number | string
  /** The receiver of the money. */
  accountName?: string
  /** Date and time with a "T" between them. */
  expiresTime?: string
  /** 2 is paid. */
  payStatus?: number
}
export const isPaid = ({ payStatus }: CollectionQrCode) => payStatus === 2

export const spacedTime = (time = '') => time.replaceAll('T', ' ')
