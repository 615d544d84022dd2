declare module 'virtual:page-files' {
  const files: (() => Promise<{ default: import('vue').Component }>)[]
  export const closed: number[]
  export default files
}
