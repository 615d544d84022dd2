import { readFileSync, readdirSync, writeFileSync } from 'node:fs'
import { basename, resolve } from 'node:path'
import ts from 'typescript'
import type { Plugin } from 'vite'

/** The shape of a value. A number is the index of a shape in `types`. */
export type Shape =
  | 'any'
  | 'text'
  | 'number'
  | 'boolean'
  | number
  | { oneOf: (string | number | boolean)[] }
  | { list: Shape }
  | { either: Shape[] }
  | { fields: Record<string, { shape: Shape; optional: boolean }>; others?: Shape }

export interface Contract {
  types: Shape[]
  /**
   * The operations by their paths in the sandbox. Without `sent` anything can be sent; without `answered` no data is
   * answered.
   */
  operations: Record<string, { sent?: Shape; answered?: Shape; isList?: boolean }>
}

/** The prefixes of the side servers' paths in the sandbox, which answers for all servers. */
const prefixes: Record<string, string> = {
  officialPrice: '/price',
  marketData: '/market',
  b2bDictionary: '/dictionary',
}

/** A call that declares an operation, such as `post<Answer, Sent>('/api/…')` or `officialPrice.get<Answer>('/api/…')`. */
function declarationIn(node: ts.Node) {
  if (!ts.isCallExpression(node) || !node.arguments[0] || !ts.isStringLiteral(node.arguments[0])) return
  const [, server = '', method] = /^(?:(\w+)\.)?(post|get|query|list|getList)$/.exec(node.expression.getText()) ?? []
  if (!method) return
  const isGet = method.startsWith('get')
  return {
    path: `${isGet ? 'GET ' : ''}${prefixes[server] ?? ''}${node.arguments[0].text}`,
    types: node.typeArguments ?? [],
    isGet,
    isList: /list$/i.test(method),
  }
}

const codeIn = (folder: string) =>
  (readdirSync(folder, { recursive: true }) as string[])
    .filter((name) => /(?<!\.test)\.ts$/.test(name))
    .map((name) => `${folder}/${name}`)
const isEmpty = ({ flags }: ts.Type) =>
  Boolean(flags & (ts.TypeFlags.Undefined | ts.TypeFlags.Null | ts.TypeFlags.Void))
/** Several operations may have the same path, each with types of its own. */
const eitherOf = (one: Shape | undefined, other = one): Shape | undefined =>
  one === undefined || one === other ? other : { either: [one, other!] }
const partsOf = (type: ts.Type) => (type.isUnion() ? type.types : [type])

/** Reads from `src/services` which types each operation is sent and answers. */
function readContract(): Contract {
  const files = codeIn('src/services')
  const { config } = ts.readConfigFile('tsconfig.json', ts.sys.readFile)
  const { options } = ts.parseJsonConfigFileContent({ ...config, files, include: [] }, ts.sys, '.')
  const program = ts.createProgram(files, { ...options, types: [], incremental: false })
  const checker = program.getTypeChecker()
  const types: Shape[] = []
  const places = new Map<ts.Type, number>()

  function objectShape(type: ts.Type): Shape {
    const others = type.getStringIndexType()
    const fields = checker.getPropertiesOfType(type).map((field) => {
      const value = checker.getTypeOfSymbol(field)
      const optional = Boolean(field.flags & ts.SymbolFlags.Optional) || partsOf(value).some(isEmpty)
      return [field.name, { shape: shapeOf(value), optional }]
    })
    return { fields: Object.fromEntries(fields), ...(others && { others: shapeOf(others) }) }
  }

  function shapeOf(type: ts.Type): Shape {
    const parts = partsOf(type).filter((part) => !isEmpty(part))
    const values = parts.flatMap((part) => (part.isLiteral() ? (part.value as string | number) : []))
    if (values.length && values.length === parts.length) return { oneOf: values }
    if (parts.length > 1 && !parts.every(({ flags }) => flags & ts.TypeFlags.BooleanLike))
      return { either: parts.map(shapeOf) }
    const [only] = parts
    if (!only || only.flags & (ts.TypeFlags.Any | ts.TypeFlags.Unknown | ts.TypeFlags.NonPrimitive)) return 'any'
    if (only.flags & ts.TypeFlags.StringLike) return 'text'
    if (only.flags & ts.TypeFlags.NumberLike) return 'number'
    if (only.flags & ts.TypeFlags.BooleanLike) return 'boolean'
    const entry = checker.isArrayLikeType(only) && only.getNumberIndexType()
    if (entry) return { list: shapeOf(entry) }
    const known = places.get(only)
    if (known !== undefined) return known
    const place = types.push('any') - 1 // a type may contain itself
    places.set(only, place)
    types[place] = objectShape(only)
    return place
  }

  const operations: Contract['operations'] = {}
  function collectOperations(node: ts.Node) {
    ts.forEachChild(node, collectOperations)
    const declared = declarationIn(node)
    if (!declared) return
    const { path, isGet, isList } = declared
    const [answered, sent] = declared.types.map((written) => {
      const type = checker.getTypeFromTypeNode(written)
      return type.flags & ts.TypeFlags.Unknown ? undefined : shapeOf(type)
    })
    const known = operations[path]
    operations[path] = {
      sent: isGet ? undefined : eitherOf(known?.sent, sent), // the query of a GET request has only texts
      answered: eitherOf(known?.answered, isList ? { list: answered! } : answered),
      isList,
    }
  }
  for (const file of files) collectOperations(program.getSourceFile(file)!)
  return { types, operations }
}

/** The operations that a file of `src/services` declares, as a module of types that says the same by their paths. */
function typesIn(file: string) {
  const source = ts.createSourceFile(file, readFileSync(file, 'utf8'), ts.ScriptTarget.Latest, true)
  const operations = new Map<string, { sent: Set<string>; answered: Set<string> }>()
  function collect(node: ts.Node) {
    ts.forEachChild(node, collect)
    const declared = declarationIn(node)
    if (!declared?.types.length) return
    const { path, isGet, isList } = declared
    const [answered, sent = 'object'] = declared.types.map((written) => written.getText())
    const known = operations.get(path) ?? { sent: new Set(), answered: new Set() }
    operations.set(path, known)
    known.sent.add(isGet ? 'Record<string, string>' : sent)
    known.answered.add(isList ? `(${answered})[]` : answered!)
  }
  collect(source)
  if (!operations.size) return ''
  const types = source.statements.filter(
    (statement) =>
      (ts.isImportDeclaration(statement) && !statement.moduleSpecifier.getText().includes('./')) ||
      ts.isInterfaceDeclaration(statement) ||
      ts.isTypeAliasDeclaration(statement),
  )
  return `declare module 'operations/${basename(file, '.ts')}' {
${types.map((statement) => statement.getText()).join('\n')}
export interface Operations {
${[...operations].map(([path, { sent, answered }]) => `'${path}': { sent: ${[...sent].join(' | ')}; answered: ${[...answered].join(' | ')} }`).join('\n')}
}
}
`
}
function writeTypes() {
  const modules = codeIn('src/services').map(typesIn).join('')
  const all = [...modules.matchAll(/^declare module ('.+')/gm)].map(([, name]) => `import(${name}).Operations`)
  writeFileSync(
    'sandbox/operation-types.d.ts',
    `// Written by tools/build/contract.ts
${modules}declare module 'operations' {
export type Declared = ${all.join(' & ')}
/** What an operation is sent. */
export type Sent<Path extends keyof Declared> = Declared[Path]['sent']
}
`,
  )
}

/** Lets the sandbox import the types of all operations. */
export const contract = (): Plugin => ({
  name: 'contract',
  configResolved: writeTypes,
  resolveId: { filter: { id: /^virtual:contract$/ }, handler: (source) => `\0${source}` },
  load: {
    filter: { id: /^\0virtual:contract$/ },
    handler() {
      for (const file of ['src/services', 'src/models'].flatMap(codeIn)) this.addWatchFile(resolve(file))
      return `export default ${JSON.stringify(readContract())}`
    },
  },
})
