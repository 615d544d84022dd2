/*
 * Hands the sweep emptyFields, which nulls whatever users needn't fill in.
 */
import { emptyFields } from './empty-fields'
import { changed, sweep } from './sweep'

sweep({ change: changed(emptyFields) })
