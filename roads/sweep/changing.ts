import { readFileSync, readdirSync } from 'node:fs'

const services = readdirSync('src/services').map((file) => readFileSync(`src/services/${file}`, 'utf8'))
/** The operations that change something, with the kind of records that each names. */
export const changing = [
  ...services.join('\n').matchAll(/: (?:changes|removes|edits|creates)\(\s*'(\w+)',[^]*?'(\/[^']+)'/g),
].map(([, kind, operation]) => ({ kind: kind!, operation: operation! }))
