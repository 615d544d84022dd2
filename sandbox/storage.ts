import { readFileSync } from 'node:fs'
import { Hono } from 'hono'
import sharp from 'sharp'
import { draw } from './pictures/draw.ts'
import { mayUpload } from './store/tokens.ts'
import type { World } from './store/world.ts'

/** The video for all goods. Its first frame is its picture. */
const turning = readFileSync(new URL('./pictures/turn.webm', import.meta.url))
const filmed = (key: string) => /^videos\/([^/.]+)\.webm$/.exec(key)?.[1]

/**
 * Resizes a picture as "?imageView2/…" asks: mode 0 fits it into a square, mode 1 fills the size and crops the rest.
 */
function sized(picture: Uint8Array, wish: string) {
  const [, mode, width, height] = /^\?imageView2\/([01])\/w\/(\d{1,4})(?:\/h\/(\d{1,4}))?/.exec(wish) ?? []
  const image = sharp(picture).rotate()
  if (mode === '0')
    image.resize({ width: Number(width), height: Number(width), fit: 'inside', withoutEnlargement: true })
  if (mode === '1') image.resize({ width: Number(width), height: Number(height ?? width), fit: 'cover' })
  return image.flatten({ background: '#fff' }).jpeg({ quality: 84 }).toBuffer()
}

/** The pictures that were drawn before. They never change. */
const drawn = new Map<string, Promise<Uint8Array>>()

/** The object store, which serves uploaded files and the drawn pictures. */
export const storage = (world: () => World) =>
  new Hono()
    .post('/upload', async (c) => {
      const { file, token, key } = await c.req.parseBody()
      if (typeof token !== 'string' || !mayUpload(token)) return c.json({ error: 'expired token' }, 401)
      if (!(file instanceof File) || typeof key !== 'string' || !key)
        return c.json({ error: 'file or key is missing' }, 400)
      world().objects.set(key, { type: file.type, bytes: new Uint8Array(await file.arrayBuffer()) })
      return c.json({ key })
    })
    .get('/:key{.+}', async (c) => {
      const key = c.req.param('key')
      const wish = new URL(c.req.url).search
      const send = (body: Uint8Array, type: string) =>
        c.body(new Uint8Array(body), 200, {
          'Content-Type': type,
          'Cache-Control': 'max-age=3600',
          'Content-Security-Policy': 'sandbox',
        })

      const object = world().objects.get(key)
      if (object)
        return wish.startsWith('?imageView2') && object.type.startsWith('image/')
          ? send(await sized(object.bytes, wish), 'image/jpeg')
          : send(object.bytes, object.type)

      const film = filmed(key)
      if (film && !wish) return send(turning, 'video/webm')
      const drawing = draw(film ? `goods/${film}/0.jpg` : key)
      if (!drawing) return c.json({ error: 'Document not found' }, 404)
      if (!drawn.has(key + wish)) drawn.set(key + wish, sized(Buffer.from(drawing), wish))
      return send(await drawn.get(key + wish)!, 'image/jpeg')
    })
