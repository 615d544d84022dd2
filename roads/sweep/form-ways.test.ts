/*
 * Checks where the rows of forms lead, with leadOn doing the work.
 */
import { leadOn } from './ways'

leadOn('whatever the rows of a form lead to is there', /<editor-page/, '.rows', 'form-ways')
