import { areaList } from '@vant/area-data'
import type { Region } from '@/models/dictionary'

const { province_list: provinces, city_list: cities, county_list: districts } = areaList
/** The regions below another one, whose codes begin with its digits. */
const below = (list: Record<string, string>, start: string) =>
  Object.entries(list).filter(([id]) => id.startsWith(start))

/** All provinces with their cities and districts. */
export const regions: Region[] = Object.entries(provinces).map(([id, name]) => ({
  id,
  name,
  children: below(cities, id.slice(0, 2)).map(([id, name]) => ({
    id,
    name,
    children: below(districts, id.slice(0, 4)).map(([id, name]) => ({ id, name, children: [] })),
  })),
}))
