declare module 'virtual:page-files' {
  const files: (() => Promise<{ default: import('vue').Component }>)[]
  export default files
}
declare module 'virtual:needy-pages' {
  /** The pages that have to be given more than ids. */
  const paths: string[]
  export default paths
}
