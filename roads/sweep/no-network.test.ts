/*
 * Runs the sweep while each request to the servers is aborted.
 */
import { sweep } from './sweep'
import { servers } from './watch'

sweep({ change: (phone) => phone.route(servers, (route) => route.abort()) })
