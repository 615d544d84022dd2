/*
 * Runs the sweep with matching server requests answered by one failure.
 */
import { sweep } from './sweep'
import { servers } from './watch'

const json = { code: 500, msg: '操作失败', data: null }
sweep({ refusals: [json.code], change: (phone) => phone.route(servers, (route) => route.fulfill({ json })) })
