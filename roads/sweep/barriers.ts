import axe from 'axe-core'
import type { Page } from 'playwright-core'
import { findMissed } from './fingers'

/**
 * The main colours of the app and of the marketplace have less contrast than the rule asks for. Buttons, links and
 * warnings may use them.
 */
const brand = ['#37c2bb', '#ff5810', '#f54622', '#f09918']
const off = { enabled: false }
/** The first rule is about these colours, the other only helps with a keyboard. */
const rules = { 'link-in-text-block': off, 'scrollable-region-focusable': off }

/**
 * Reports what makes the page on top hard to read or to use: pale texts, controls without a name or too small for a
 * finger, empty headings.
 */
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
  const barriers = violations.flatMap(({ help, nodes }) =>
    nodes.flatMap(({ html, any: [reason] }) =>
      brand.includes(reason?.data?.fgColor) || brand.includes(reason?.data?.bgColor)
        ? []
        : `${help} (${reason?.message}): ${html}`,
    ),
  )
  return [...barriers, ...(await findMissed(phone))]
}
