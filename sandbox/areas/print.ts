/*
 * Manages the templates for labels and order sheets and makes the printed results from them. A
 * label is the template filled with the texts of a good, or of an item that a customer brought,
 * and is returned as the address of a picture. An order sheet becomes a PDF that is put into the
 * world's object storage and returned as a path. Both kinds of templates live in lists of the
 * merchant, with the newest first. Their handlers look up the stored template, check the form and
 * then change the object in place.
 */
import type { LabelTemplate, OrderTemplate } from '@/models/print'
import { optionName } from '../constants/dictionaries.ts'
import { labelAddress } from '../pictures/label.ts'
import { printReceipt, sheetAddress } from '../pictures/receipt.ts'
import { type Context, refuse } from '../store/context.ts'
import { checkTemplate, contents, labelText, toOptions, sizes, templateOf, toTemplate } from '../store/labels.ts'
import type { Merchant } from '../store/merchant.ts'
import { findOrder } from '../store/orders.ts'
import { pictureAt } from '../store/photos.ts'
import { findGood, pricesFor } from '../store/rights.ts'
import { type ServiceKind, findService } from '../store/services.ts'
import { brandOf } from './embedded.ts'
import { type Operations, paged } from './operations.ts'
import { detailOf } from './order.ts'
import { itemInfo } from './services.ts'

interface Label {
  printId: string
  productId: string
}

function labelOf({ printId, productId }: Label, context: Context) {
  const { merchant } = context
  const template = templateOf(merchant, printId)
  const good = findGood(context, productId)
  // The prices depend on who asks, so they are taken from `pricesFor` with the context and not
  // from the good itself.
  const { sellPrice, peerPrice } = pricesFor(context)(good)
  // stockInDate is cut to its first ten characters, the length of a date written as YYYY-MM-DD, so
  // a time after it isn't printed.
  return {
    imageUrl: labelAddress(
      labelText(template, {
        sellPrice,
        peerPrice,
        name: good.name,
        brand: brandOf(good.brandId).name,
        newOrOld: optionName('ProductNewOrOld', good.productNewOrOld),
        stockInDate: good.stockInDate.slice(0, 10),
        number: good.showCode,
        shopNumber: good.shopGoodNo,
        merchant: merchant.name,
      }),
    ),
  }
}

/** The label for a customer's item, which has no price. */
const broughtLabel =
  (kind: ServiceKind) =>
  ({ printId, productId, orderId }: Label & { orderId: string }, context: Context) => {
    const { merchant } = context
    const { items, day } = findService(context, kind, orderId)
    // The id alone is not enough: an item that the customer didn't bring is refused even if its id
    // matches. This is also why `item.brought` can be read below without a check.
    const item = items.find(({ id, brought }) => brought && id === productId) ?? refuse('商品不存在')
    const { name, brandId, newOrOld } = item.brought!
    // A brought item has no stock date or shop number. The day of the service order takes the
    // place of the first, and the second stays blank.
    return {
      imageUrl: labelAddress(
        labelText(templateOf(merchant, printId), {
          sellPrice: '',
          peerPrice: '',
          name,
          brand: brandOf(brandId).name,
          newOrOld: newOrOld ? optionName('ProductNewOrOld', newOrOld) : '',
          stockInDate: day,
          number: itemInfo(context, item).showCode,
          shopNumber: '',
          merchant: merchant.name,
        }),
      ),
    }
  }

/**
 * Gives the stored object itself, not a copy. Editing and deleting rely on that.
 */
const sheetOf = ({ merchant }: Context, id: string) =>
  merchant.orderTemplates.find((one) => one.id === id) ?? refuse('该模版已被删除')
function checkSheet({ orderTemplates }: Merchant, { id, name, logo }: Partial<OrderTemplate>) {
  if (!name?.trim()) refuse('请输入名称')
  if (!logo) refuse('请选择页眉店铺logo')
  // The template's own id is left out, so that it can be saved under its present name.
  if (orderTemplates.some((one) => one.name === name && one.id !== id)) refuse('模版名称已存在')
}

export const operations: Operations = {
  '/api/TemplatePrint/GetTemplatePrintList': ({ templateStatus }, { merchant }) => {
    const { list, total } = paged(
      merchant.labelTemplates.filter((one) => !templateStatus || one.templateStatus === templateStatus),
      { pageIndex: -1 },
    )
    // The preview is drawn anew for each listing, from the template without a good. It is not
    // stored, unlike the preview of an order sheet.
    return {
      list: list.map((form): LabelTemplate => ({ ...toTemplate(form), preview: labelAddress(labelText(form)) })),
      total,
    }
  },
  '/api/TemplatePrint/GetPrintTemplateData': (_, { merchant }) => ({
    shopGoodNoStatus: merchant.goodForm.shopGoodNoStatus,
    sizeList: sizes,
    printTypeList: [
      { typeId: '1', typeName: '蓝牙标签打印机' },
      { typeId: '2', typeName: 'Wi-Fi 打印机' },
    ],
    contentList1: toOptions(contents[0]),
    contentList2: toOptions(contents[1]),
  }),
  '/api/TemplatePrint/GetTemplatePrintDetails': ({ id }, { merchant }) => toTemplate(templateOf(merchant, id)),
  '/api/TemplatePrint/AddTemplatePrintInfo': (form, { world, merchant }) => {
    checkTemplate(merchant, form)
    // The id comes after the spread, so one sent with the form can't replace the new one.
    merchant.labelTemplates.unshift({ ...form, id: world.newId('template') })
  },
  '/api/TemplatePrint/SaveTemplatePrintInfo': (form, { merchant }) => {
    const known = templateOf(merchant, form.id)
    checkTemplate(merchant, form)
    // The template keeps its place in the list, since the object is changed and not replaced.
    Object.assign(known, form)
  },
  '/api/TemplatePrint/DelTemplatePrintById': ({ id }, { merchant }) => {
    // `indexOf` compares objects, so this needs the stored template itself from `templateOf`.
    merchant.labelTemplates.splice(merchant.labelTemplates.indexOf(templateOf(merchant, id)), 1)
  },
  '/api/TemplatePrint/GetPrintProductImage': labelOf,
  '/api/TemplatePrint/PrintAppriseOuterProductImage': broughtLabel('appraisal'),
  '/api/TemplatePrint/PrintMaintainOuterProductImage': broughtLabel('maintenance'),
  '/api/TemplatePrint/GetPrintProductImageList': (labels, context) => labels.map((label) => labelOf(label, context)),

  '/api/OrderPrint/GetTemplateList': ({ templateStatus, ...query }, { merchant }) =>
    paged(
      merchant.orderTemplates.filter((one) => !templateStatus || one.templateStatus === templateStatus),
      { pageIndex: -1, ...query },
    ),
  '/api/OrderPrint/GetTemplateDetail': ({ id }, context) => sheetOf(context, id),
  '/api/OrderPrint/AddTemplate': (form, { world, merchant }) => {
    checkSheet(merchant, form)
    // The preview is made from the footer alone and saved with the template, so it has to be made
    // again whenever the footer changes.
    merchant.orderTemplates.unshift({ ...form, id: world.newId('template'), preview: sheetAddress(form.footer) })
  },
  '/api/OrderPrint/EditTemplate': (form, context) => {
    const known = sheetOf(context, form.id)
    checkSheet(context.merchant, form)
    // The new preview comes last and thus wins over an old one that the form may bring back.
    Object.assign(known, form, { preview: sheetAddress(form.footer) })
  },
  '/api/OrderPrint/DeleteTemplate': ({ id }, context) => {
    const { merchant } = context
    // `sheetOf` refuses an unknown id, so `indexOf` does find the template. With -1, `splice`
    // would remove the last one instead.
    merchant.orderTemplates.splice(merchant.orderTemplates.indexOf(sheetOf(context, id)), 1)
  },
  '/api/OrderPrint/CreateOrderPDF': async ({ orderId, id }, context) => {
    const { world, merchant } = context
    const { logo, footer = '' } = sheetOf(context, id)
    const order = detailOf(context, findOrder(context, orderId))
    // One file for each pair of order and template. Order 'o1' with template 't2' gives
    // receipts/o1-t2.pdf; printing the pair again overwrites it, while another template makes a
    // second file.
    const key = `receipts/${order.id}-${id}.pdf`
    // The PDF is finished before `set` is called, because its arguments are awaited first. If
    // printing fails, nothing is stored, and an earlier file under the key remains.
    world.objects.set(key, {
      type: 'application/pdf',
      bytes: await printReceipt(merchant.name, order, footer, logo ? pictureAt(world, logo) : undefined),
    })
    return `/storage/${key}`
  },
}
