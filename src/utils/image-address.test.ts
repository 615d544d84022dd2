/*
 * Checks which addresses get a suffix for a smaller or converted picture and which come back
 * unchanged. The calls run while the table is built; the test only compares each result with its
 * neighbour.
 */
import { expect, test } from 'vitest'
import { addAliyunEnd, bind7NiuFormat, get7NiuThumbnail } from './image-address'

const stored = 'https://pictures.example/a'
const other = 'https://shop.aliyuncs.com/a'
const progressive = `${other}?x-oss-process=image/interlace,1/format,jpg`

// A height of -1 scales to the width alone. Addresses of the second store, local files and those
// without the prefix stay as they are, and a progressive address isn't extended twice.
test.for([
  [get7NiuThumbnail(stored), `${stored}?imageView2/1/w/300/h/300`],
  [get7NiuThumbnail(stored, { width: 750, height: 600 }), `${stored}?imageView2/1/w/750/h/600`],
  [get7NiuThumbnail(stored, { width: 200, height: -1 }), `${stored}?imageView2/0/w/200`],
  [get7NiuThumbnail(other), other],
  [get7NiuThumbnail('/static/images/new.png'), '/static/images/new.png'],
  [get7NiuThumbnail('blob:http://localhost/1#a.jpg'), 'blob:http://localhost/1#a.jpg'],
  [get7NiuThumbnail(stored, {}, 'cdn'), stored],
  [get7NiuThumbnail(undefined), undefined],
  [bind7NiuFormat(`${stored}?imageView2/0/w/200`), `${stored}?imageView2/0/w/200/format/jpg`],
  [bind7NiuFormat(stored), stored],
  [addAliyunEnd(other), progressive],
  [addAliyunEnd(progressive), progressive],
  [addAliyunEnd(stored), stored],
])('%s', ([address, expected]) => expect(address).toBe(expected))
