import { servers, sweep } from './sweep'

sweep({ change: (phone) => phone.route(servers, (route) => route.abort()) })
