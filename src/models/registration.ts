import type { Region } from './dictionary'

export const shopTypes = [
  { id: '10001001', name: '实体店铺', key: 'EntityType' },
  { id: '10001002', name: '个人代理', key: 'PersonalAgent' },
  { id: '10001003', name: '工作室', key: 'Studio' },
  { id: '10001004', name: '其他', key: 'Other' },
]

/** The form of a new merchant. */
export interface RegistrationForm {
  mobile: string
  verificationCode: string
  invitationCode: string
  shopType: string
  shopName: string
  address: string
  /** Province, city and district. */
  zone: string[]
}

export interface RegisterRequest extends Omit<RegistrationForm, 'zone'> {
  province: string
  city: string
  area: string
  provinceCn?: string
  cityCn?: string
  areaCn?: string
}

export interface ApplyInRequest {
  shopname: string
  userName: string
  mobile: string
  invitationCode: string
}

/** The form as the server takes it. The names of the region are looked up level by level; unknown ones are left out. */
export function toRegisterRequest({ zone, ...form }: RegistrationForm, provinces: Region[]): RegisterRequest {
  const [province, city, area] = zone as [string, string, string]
  const inProvince = provinces.find(({ id }) => id === province)
  const inCity = inProvince?.children?.find(({ id }) => id === city)
  const inArea = inCity?.children?.find(({ id }) => id === area)
  return { ...form, province, city, area, provinceCn: inProvince?.name, cityCn: inCity?.name, areaCn: inArea?.name }
}
