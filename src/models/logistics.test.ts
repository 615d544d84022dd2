/*
 * Pins what shipmentOf keeps and toShipmentChange sends, for parcels and for goods fetched in
 * person, and that toStateChange touches one side.
 */
import { expect, test } from 'vitest'
import { shipmentOf, toShipmentChange, toStateChange } from './logistics'

const parcel = { mode: 2, expressNo: 'SF1', tailNumber: '0042', imgUrl: '/a.jpg', memo: '易碎' }
// Each row gives a title, the shipment, what is kept and what is sent. The last one loses its
// picture, number and video.
test.each([
  [
    'a parcel keeps all',
    parcel,
    parcel,
    { deliveryType: 2, expressOddNumber: 'SF1', mobileTailNumber: '0042', remarks: '易碎', imgurl: '/a.jpg' },
  ],
  [
    'with its video',
    { ...parcel, videoUrl: '' },
    { ...parcel, videoUrl: '' },
    {
      deliveryType: 2,
      expressOddNumber: 'SF1',
      mobileTailNumber: '0042',
      remarks: '易碎',
      imgurl: '/a.jpg',
      videoUrl: '',
    },
  ],
  [
    'what is fetched has no waybill',
    { ...parcel, mode: 1, videoUrl: '/a.mp4' },
    { mode: 1, imgUrl: '', memo: '易碎' },
    { deliveryType: 1, remarks: '易碎', imgurl: '' },
  ],
])('%s', (_, given, kept, sent) => {
  // toStrictEqual also fails on a key that is present but undefined, so left-out keys must really
  // be absent.
  expect(shipmentOf(given)).toStrictEqual(kept)
  expect(toShipmentChange(given)).toStrictEqual(sent)
})

test('only the side that acts changes its state', () => {
  expect(toStateChange({ id: '1', sendStatus: 2, receiveStatus: 2 }, 1, 1)).toEqual({
    id: '1',
    status: 1,
    sendStatus: 1,
    receiveStatus: 2,
  })
  // Side 2 goes back from 1 to 2.
  expect(toStateChange({ id: '1', sendStatus: 2, receiveStatus: 1 }, 2, 2)).toEqual({
    id: '1',
    status: 2,
    sendStatus: 2,
    receiveStatus: 2,
  })
})
