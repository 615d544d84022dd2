import { sweep } from './sweep'

sweep({ user: 'sales', barriers: true })
