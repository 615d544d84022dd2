import type { LabelTemplateForm, OrderTemplateForm } from '@/models/print'
import { createOnce, ofUnknownOrigin, sameName } from '@/saving/old-create-once'
import { printService } from '@/services/print'

/** Adds a label template, once: a lost one is recognised by its name. */
export const createLabelTemplate = createOnce({
  kind: 'labelTemplate',
  subject: ({ templateName }: LabelTemplateForm) => templateName,
  send: (template) => printService.createPrintMode(template),
  async *find({ templateName, templateStatus }, ask) {
    const { list = [] } = await ask(printService.loadPrintList({ templateStatus }))
    yield* ofUnknownOrigin(list.filter((existing) => existing.templateName === templateName))
  },
  question: sameName('模版'),
})

/** Adds a template for printed orders, once: a lost one is recognised by its name. */
export const createOrderTemplate = createOnce({
  kind: 'orderTemplate',
  subject: ({ name }: OrderTemplateForm) => name,
  send: (template) => printService.addPrintTemplate(template),
  async *find({ name, templateStatus }, ask) {
    const { list = [] } = await ask(printService.loadsalePrintList({ templateStatus, pageIndex: 1, pageSize: 100 }))
    yield* ofUnknownOrigin(list.filter((existing) => existing.name === name))
  },
  question: sameName('模版'),
})
