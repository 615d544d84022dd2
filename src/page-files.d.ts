declare module 'virtual:page-files' {
  const files: (() => Promise<{ default: import('vue').Component }>)[]
  export default files
}
