/**
 * An operation that takes something away, stops it or takes it back. Exempt are the words that somebody has searched for, and
 * a gift, which is deleted at once.
 */
export const grave =
  /\b\w*(Service|dictionary)\.(?!get|\w*Search|deleteGift\b)((again|cancel|close|del|freeze|off|over|remove|restore|revoke)\w*|\w+Status)\b/

const isQuestion = ({ key, value }, sourceCode) =>
  /question$/i.test(key?.name) || (key?.name === 'check' && /\bconfirm\(/.test(sourceCode.getText(value)))

/** Whether a question stands beside this: in the same options, or in those of each place that uses the function. */
function isAsked(node, sourceCode) {
  const { arguments: handed = [], right } = node.parent
  if ([...handed, right].includes(node)) return true // of the function that gets it
  for (let at = node; at; at = at.parent) {
    if (at.type === 'ObjectExpression' && at.properties.some((one) => isQuestion(one, sourceCode))) return true
    if (!['FunctionDeclaration', 'VariableDeclarator'].includes(at.type) || at.id.type !== 'Identifier') continue
    const [{ references }] = sourceCode.getDeclaredVariables(at)
    const uses = references.map(({ identifier }) => identifier).filter((use) => use !== at.id && !isWithin(use, at))
    if (uses.length) return uses.every((use) => isAsked(use, sourceCode))
  }
  return / question="/.test(sourceCode.text) // of the part that gets the function
}
const isWithin = ({ range: [start] }, { range: [from, to] }) => start >= from && start < to

/** Reports a deletion, and what is as grave, that a single tap would send. */
export const unaskedChanges = {
  create: ({ report, sourceCode }) => ({
    MemberExpression(node) {
      const text = sourceCode.getText(node)
      if (grave.exec(text)?.[0] !== text || isAsked(node, sourceCode)) return
      report({ node, message: 'A slip of the finger sends this. `question` asks first.' })
    },
  }),
}
