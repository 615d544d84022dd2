import { type NodeTransform, NodeTypes, type TemplateChildNode } from '@vue/compiler-dom'

/**
 * Removes the space that Vue makes of a line break next to a tag. So long templates can be broken into lines without
 * gaps in Chinese texts. A space that is needed is written `&nbsp;`; the lint rule "blank-at-tag" reports others.
 */
export const lineBreaksAreNoBlanks: NodeTransform = (root) => {
  if (root.type === NodeTypes.ROOT) trim(root.children)
}

function trim(children: TemplateChildNode[]) {
  const isTag = (at: number) => children[at]?.type !== NodeTypes.INTERPOLATION
  const kept = children.filter((child, at) => {
    if (child.type === NodeTypes.ELEMENT) trim(child.children)
    if (child.type !== NodeTypes.TEXT) return true
    if (isTag(at - 1) && /^\s*\n/.test(child.loc.source)) child.content = child.content.replace(/^ /, '')
    if (isTag(at + 1) && /\n\s*$/.test(child.loc.source)) child.content = child.content.replace(/ $/, '')
    return child.content
  })
  children.splice(0, Infinity, ...kept)
}
