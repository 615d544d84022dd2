import { showModal } from '@/shell'
import { inContainer } from './container'

/**
 * Browsers share, save and open windows only shortly after a tap. If the last tap is too long ago, this asks the user
 * for another. False: he has declined.
 */
export async function freshTap(question: string): Promise<boolean> {
  return inContainer() || !!navigator.userActivation?.isActive || showModal({ title: '提示', content: question })
}
