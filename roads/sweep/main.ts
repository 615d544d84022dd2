// The app itself, with a handle to open its pages.
import '@/main'
import * as shell from '@/shell'

Object.assign(window, { shell })
