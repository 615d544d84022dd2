/*
 * Runs one sweep as the user sales, with two refusal codes.
 */
import { MISSING_RIGHT } from '@/utils/request/codes'
import { sweep } from './sweep'

const notInChat = 401
sweep({ user: 'sales', refusals: [MISSING_RIGHT, notInChat], barriers: true })
