/*
 * Mounts the payment codes of an order with a fake answer and checks which can be saved as
 * pictures.
 */
import { expect, test, vi } from 'vitest'
import { mountInPage } from '@/components/testing'
import { gatheringService } from '@/services/gathering'
import { ok } from '@/services/testing'
import { saveImage } from '@/utils/save-media'
import OrderCodes from './order-codes.vue'

// Vitest moves this above the imports, so the component gets the fake as well.
vi.mock('@/utils/save-media', () => ({ saveImage: vi.fn() }))

test('a customer is sent the codes that he has not paid yet', async () => {
  const code = (payAmount: number, payStatus: number) => ({
    qrCodeUrl: `https://pay.example/${payAmount}`,
    payAmount,
    payStatus,
  })
  // Two codes, but one saved picture: the one with status 2 counts as paid.
  const load = vi.spyOn(gatheringService, 'getColQrCodeUrls').mockResolvedValue(ok([code(400, 2), code(200, 1)]))
  const codes = mountInPage(OrderCodes, { props: { kind: 'order', id: 'XS1' } })
  await vi.waitFor(() => expect(codes.text()).toContain('保存至相册'))
  await codes
    .findAll('button')
    .find((button) => button.text() === '保存至相册')!
    .trigger('click')
  await vi.waitFor(() => expect(saveImage).toHaveBeenCalledOnce())
  codes.unmount()

  // With the paid code alone its amount is still shown, but the button to save is gone.
  load.mockResolvedValue(ok([code(400, 2)]))
  const paid = mountInPage(OrderCodes, { props: { kind: 'order', id: 'XS1' } })
  await vi.waitFor(() => expect(paid.text()).toContain('400'))
  expect(paid.text()).not.toContain('保存至相册')
})
