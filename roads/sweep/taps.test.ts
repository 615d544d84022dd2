/*
 * Registers one sweep over the pages that `around` doesn't match, compared with `taps`.
 */
import { tapThrough } from './taps'

tapThrough('each control of a list does what it should', 'lists', 'taps')
