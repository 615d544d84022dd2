/*
 * Sets up the creation of the two kinds of print template, for labels and for orders. Each gives
 * its name, its request and a search for existing templates of the same status, by which one that
 * was already added can be found.
 */
import type { LabelTemplateForm, OrderTemplateForm } from '@/models/print'
import { createNamed } from '@/saving/named-records'
import { printService } from '@/services/print'

/** Adds a label template, once. */
export const createLabelTemplate = createNamed({
  kind: 'labelTemplate',
  what: '标签模版',
  nameOf: ({ templateName }: LabelTemplateForm) => templateName,
  send: (template) => printService.createPrintMode(template),
  async search({ templateStatus }, ask) {
    const { list = [] } = await ask(() => printService.loadPrintList({ templateStatus }))
    // Label templates call their name templateName, so it is mapped to the name that the search
    // has to give.
    return list.map(({ id, templateName: name }) => ({ id, name }))
  },
})

/** Adds a template for printed orders, once. */
export const createOrderTemplate = createNamed({
  kind: 'orderTemplate',
  what: '销售单模版',
  nameOf: ({ name }: OrderTemplateForm) => name,
  send: (template) => printService.addPrintTemplate(template),
  search: async ({ templateStatus }, ask) =>
    (await ask(() => printService.loadsalePrintList({ templateStatus, pageIndex: 1, pageSize: 100 }))).list ?? [],
})
