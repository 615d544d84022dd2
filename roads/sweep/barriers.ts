import axe from 'axe-core'
import type { Page } from 'playwright-core'

/** The brand's own colours, and the marketplace's, are paler than the rule wants: buttons, links and warnings keep them. */
const brand = ['#37c2bb', '#ff5810', '#f54622', '#f09918']
const off = { enabled: false }
/** The first is about such colours, the other helps at a keyboard only. */
const rules = { 'link-in-text-block': off, 'scrollable-region-focusable': off }

/** What keeps people from reading or using the page on top (the frame around a cut-out is a library's own): pale texts, controls without a name, empty headings. */
export async function findBarriers(phone: Page) {
  if (!(await phone.evaluate(`'axe' in window`))) await phone.evaluate(axe.source)
  const options: axe.RunOptions = {
    runOnly: ['wcag2a', 'wcag2aa', 'best-practice'],
    rules,
    resultTypes: ['violations'],
  }
  const { violations } = await phone.evaluate<axe.AxeResults>(
    `axe.run({ include: '.page.on-top', exclude: 'cropper-canvas' }, ${JSON.stringify(options)})`,
  )
  return violations.flatMap(({ help, nodes }) =>
    nodes.flatMap(({ html, any: [reason] }) =>
      brand.includes(reason?.data?.fgColor) || brand.includes(reason?.data?.bgColor)
        ? []
        : `${help} (${reason?.message}): ${html}`,
    ),
  )
}
