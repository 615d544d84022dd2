import { readonly } from 'vue'
import { keyboardHeight } from '@/shell'

/** Pixels of the window that the keyboard covers, 0 while it is closed. */
export const kbHeight = () => readonly(keyboardHeight)
