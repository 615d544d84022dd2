declare module 'virtual:page-files' {
  const files: ((() => Promise<{ default: import('vue').Component }>) | undefined)[]
  export default files
}
