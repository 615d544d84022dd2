/** Sign-in name, name, role, department and mobile number. */
export const staff = `
boss|林婉清|超级管理员|总部|13800000001
sales|周敏|销售|静安旗舰店|13800000002
frozen|贺子轩|销售|静安旗舰店|13800000003
chenhao|陈浩|店长|静安旗舰店|13800000004
wuyue|吴悦|店长|徐汇门店|13800000005
zhaoyi|赵奕|店长|杭州万象店|13800000006
sunjia|孙佳|销售|徐汇门店|13800000007
hexin|何欣|销售|杭州万象店|13800000008
qianlei|钱磊|采购|采购部|13800000009
fengyu|冯雨|采购|采购部|13800000010
xukai|徐凯|鉴定养护|鉴定养护部|13800000011
tangli|唐丽|财务|财务部|13800000012
`
  .trim()
  .split('\n')
  .map((line) => line.split('|') as [login: string, name: string, role: string, department: string, mobile: string])
