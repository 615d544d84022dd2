/** The password of all users, and the code in all SMS. */
export const password = 'a123456'
export const smsCode = '123456'

/** The users to sign in as. */
export const accounts = [
  { name: 'boss', mobile: '13800000001', for: 'the owner, with all rights' },
  { name: 'sales', mobile: '13800000002', for: 'a salesperson: few rights, costs and profits hidden' },
  { name: 'frozen', mobile: '13800000003', for: 'frozen: is refused' },
  { name: 'peer', mobile: '13900000001', for: 'the owner of a second merchant to trade with' },
  { name: 'jeweller', mobile: '13900000002', for: 'the owner of a third one, who sells watches and jewellery' },
]
