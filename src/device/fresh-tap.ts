import { showModal } from '@/shell'
import { inContainer } from './container'

/**
 * Browsers share, save and open windows only soon after a tap. Where the last one is too long ago, this
 * asks for another. False: the user doesn't want to.
 */
export async function freshTap(question: string): Promise<boolean> {
  return inContainer() || !!navigator.userActivation?.isActive || showModal({ title: '提示', content: question })
}
