import { registerPlugin } from '@capacitor/core'
import { expect, test } from 'vitest'
import { labelPrinter } from './label-printer'

test('a native plug-in has a stand-in in development; one without says that it is missing', async () => {
  const { printers } = await labelPrinter.search()
  await labelPrinter.print({ printer: printers[0]!.id, image: '' })
  await expect(labelPrinter.print({ printer: 'none', image: '' })).rejects.toThrow('no such printer')
  await expect(registerPlugin<{ read(): Promise<void> }>('Missing').read()).rejects.toMatchObject({ code: 'UNIMPLEMENTED' })
})
