import { showModal } from '@/shell'
import { inContainer } from './container'

/**
 * Browsers share, save and open windows only shortly after a tap. If the last tap is too long ago, asks the user for
 * another one. False if he declines.
 */
export async function freshTap(question: string): Promise<boolean> {
  return inContainer() || !!navigator.userActivation?.isActive || showModal({ title: '提示', content: question })
}
