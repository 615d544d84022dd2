/*
 * Runs the sweep while each request to the servers succeeds with null data.
 */
import { sweep } from './sweep'
import { servers } from './watch'

const json = { code: 200, msg: 'ok', data: null }
sweep({ change: (phone) => phone.route(servers, (route) => route.fulfill({ json })) })
