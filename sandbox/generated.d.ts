declare module 'virtual:contract' {
  const contract: import('../tools/contract').Contract
  export default contract
}
