declare module 'virtual:contract' {
  const contract: import('../tools/build/contract').Contract
  export default contract
}
