const isInside = (inner, outer) => outer.range[0] <= inner.range[0] && inner.range[1] <= outer.range[1]
const calleeOf = (node) => (node?.type === 'CallExpression' ? node.callee.name : undefined)
/** Whether this is the first part of "target.value = …". */
const isSet = ({ parent }) => parent.parent.type === 'AssignmentExpression' && parent.parent.left === parent

/** The refs of the page that this reads, itself or by the page's functions. */
function refsIn(node, variables, seen = new Set()) {
  return variables.flatMap((variable) => {
    const uses = variable.references.map(({ identifier }) => identifier).filter((one) => isInside(one, node))
    const [definition] = variable.defs
    if (!uses.length || uses.some(isSet) || !definition || seen.has(variable)) return []
    seen.add(variable)
    const value = definition.node.init ?? definition.node
    return /^(ref|shallowRef|reactive)$/.test(calleeOf(value)) ? [variable] : refsIn(value, variables, seen)
  })
}

/** Reports what a page asks the server by, without asking again when the user changes it. */
export const partlyWatched = {
  create: ({ report, sourceCode }) => ({
    Program(program) {
      const { variables } = sourceCode.scopeManager.globalScope.childScopes[0]
      const calls = program.body.flatMap(({ expression, declarations = [] }) =>
        [expression, ...declarations.map(({ init }) => init)].filter(calleeOf),
      )
      const find = (name) => calls.filter((call) => name.test(calleeOf(call))).map((call) => call.arguments[0])
      const watched = find(/^(useReloadOnChange|watch)$/).flatMap((question) => refsIn(question, variables))
      for (const load of find(/^useRecord$/))
        for (const { name } of refsIn(load, variables).filter((one) => !watched.includes(one)))
          report({ node: load, message: `A change of "${name}" doesn't load this again. \`useReloadOnChange\` does.` })
    },
  }),
}
