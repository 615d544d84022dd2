/*
 * Leaves the whole test to tapThrough, given a title and two settings.
 */
import { tapThrough } from './taps'

tapThrough('each control of the tabs, menus, dialogs and pickers does what it should', 'around', 'menu-taps')
