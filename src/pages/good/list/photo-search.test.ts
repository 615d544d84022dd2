import { expect, test, vi } from 'vitest'
import { goodService } from '@/services/good'
import { ok } from '@/services/testing'
import { usePhotoSearch } from './photo-search'

test('the list is limited to similar goods only while the photo is shown that ends the search', async () => {
  vi.spyOn(goodService, 'getLikedProducts').mockResolvedValue(ok({ list: [{ productNo: '60100001' }] }))
  const { photo, likeness, searchAddress } = usePhotoSearch(() => {})
  await searchAddress('') // an item without a photo
  expect([photo.value, likeness.value.isUseImg]).toEqual(['', 2])
  await searchAddress('/bag.jpg')
  expect([photo.value, likeness.value]).toEqual(['/bag.jpg', { productShowCode: ['60100001'], isUseImg: 1 }])
})
