import { servers, sweep } from './sweep'

const json = { code: 500, msg: '操作失败', data: null }
sweep({ change: (phone) => phone.route(servers, (route) => route.fulfill({ json })) })
