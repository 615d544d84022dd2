declare module 'virtual:page-files' {
  const files: (() => Promise<{ default: import('vue').Component }>)[]
  /** The pages that need more than ids, by their place in the route table. */
  export const closed: number[]
  export default files
}
