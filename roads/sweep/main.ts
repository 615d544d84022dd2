// The app itself, with a handle to open its pages and to renew them, as after a while in the pocket.
import '@/main'
import { refreshPages } from '@/services/changes'
import * as shell from '@/shell'

Object.assign(window, { shell, refreshPages })
