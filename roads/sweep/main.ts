// The app itself, with a handle to open its pages and to renew them, as after a change or a while in the pocket.
import '@/main'
import { refresh, refreshPages } from '@/services/changes'
import * as shell from '@/shell'

Object.assign(window, { shell, refresh, refreshPages })
