import { readFileSync, readdirSync } from 'node:fs'
import { declaredChanges } from './declared-changes.mjs'

const textsIn = (folder) =>
  readdirSync(folder, { recursive: true })
    .filter((name) => /(?<!\.test)\.ts$/.test(name))
    .map((name) => readFileSync(`${folder}/${name}`, 'utf8'))
const operations = new Set(declaredChanges.map(({ name }) => name))
/** Those that take whatever they are given. The others only take what `useForm` has merged. */
const plain = new Set(declaredChanges.filter(({ mark }) => mark !== 'edits').map(({ name }) => name))
/** What runs once, from the first tap on. */
const locks = /^use(Save|Form|Saving|Counting)$/

/** The functions that send a change for others, without a lock: whoever calls one needs it. */
const senders = new Set(
  ['src/pages', 'src/layout-components', 'src/hooks', 'src/saving'].flatMap(textsIn).flatMap((text) =>
    text
      .split(/^(?=(?:export|import|const|let|async|function|interface|type)\b)/m)
      .filter((statement) => {
        const called = [...statement.matchAll(/(\w+)\(/g)].map(([, name]) => name)
        return called.some((name) => operations.has(name)) && !called.some((name) => locks.test(name))
      })
      .flatMap((statement) => /^export (?:const|(?:async )?function) (\w+)/.exec(statement)?.[1] ?? []),
  ),
)

/** Whether this is handed to one of the locks, itself or by the function that it is in. */
function isLocked(node, sourceCode, seen = new Set()) {
  if (!node || seen.has(node)) return false
  seen.add(node)
  if (node.type === 'CallExpression' && locks.test((node.callee.property ?? node.callee).name)) return true
  const isNamed = ['FunctionDeclaration', 'VariableDeclarator'].includes(node.type)
  const uses = isNamed ? sourceCode.getDeclaredVariables(node).flatMap(({ references }) => references) : []
  return [node.parent, ...uses.map(({ identifier }) => identifier)].some((one) => isLocked(one, sourceCode, seen))
}

/** Whether a call is all that an action of the page does, as in "run: () => goodService.lock({ id })". */
function isAction({ parent: action }, sourceCode) {
  if (action.type !== 'ArrowFunctionExpression') return false
  if (action.parent.type !== 'VariableDeclarator') return true
  // Who imports a named one needs the lock, and a part of the page that gets it as a prop has one.
  return new RegExp(`@[\\w-]+="${action.parent.id.name}\\b`).test(sourceCode.text)
}

/** Reports what a page sends by itself: a double tap sends it twice while the page still checks or asks something. */
export const unlockedChanges = {
  create({ report, sourceCode }) {
    const tell = (node) => report({ node, message: 'A double tap may send this twice. `useSave` sends it once.' })
    const isOperation = ({ callee: { object, property } }, names) =>
      names.has(property?.name) && /Service$/.test(object.name)
    const script = {
      CallExpression(node) {
        if (!isOperation(node, operations) && !senders.has(node.callee.name)) return
        let whole = node
        while (['MemberExpression', 'CallExpression'].includes(whole.parent.type)) whole = whole.parent // ".finally(…)"
        const isWaitedFor = ['AwaitExpression', 'ExpressionStatement', 'UnaryExpression'].includes(whole.parent.type)
        const isSent = isWaitedFor || (isOperation(node, plain) && isAction(whole, sourceCode))
        if (isSent && !isLocked(node, sourceCode)) tell(node)
      },
    }
    const template = { CallExpression: (node) => isOperation(node, plain) && tell(node) }
    return sourceCode.parserServices.defineTemplateBodyVisitor?.(template, script) ?? script
  },
}
