/*
 * Runs the sweep with answers lengthened by `longTexts`.
 */
import { longTexts } from './long-texts'
import { changed, sweep } from './sweep'

// The arrow passes `data` alone, so nothing else becomes `key`.
sweep({ change: changed((data) => longTexts(data)), barriers: true })
