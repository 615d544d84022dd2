import { onMounted } from 'vue'
import { afterPaint } from '@/hooks/after-paint'
import type { OfficialGoodDraft } from '@/models/check-price'
import type { LoadedGood, Media } from '@/models/good/record'
import { inOneLine } from '@/models/named'
import { nameWithCode } from '@/models/source-item'
import { goodService } from '@/services/good'
import { onShow, usePage } from '@/shell'
import { confirm } from '@/utils/dialogs'
import { isRecord } from '@/utils/is-record'
import type { Draft } from './draft'
import type { StockForm } from './form'
import { fillPayAccount } from './pay-account'
import { type GoodValues, valuesOf } from './values'

/** Texts from the official prices may be too long. Not all of them have a row where the user could shorten them. */
const maxLengths = { dimension: 30, materialDescription: 30, color: 30, articleContent: 240 }
const shortened = (texts: Partial<Record<keyof typeof maxLengths, string>>) =>
  Object.fromEntries(
    Object.entries(maxLengths).map(([key, length]) => [
      key,
      texts[key as keyof typeof maxLengths]?.slice(0, length) ?? '',
    ]),
  )

/** The form's values for an item from the official prices. */
export const officialValues = ({
  pictures = [],
  name = '',
  ...facts
}: Partial<OfficialGoodDraft>): Partial<GoodValues> => ({
  ...facts,
  ...shortened(facts),
  name: inOneLine(name.slice(0, 50)), // as its field leaves it
  showimgUrlList: pictures.map((url): Media => ({ url, type: 1 })),
})

/** Undefined if the form can't take the draft, which may come from an older build of the app. */
function parse(draft: string): Partial<LoadedGood> | undefined {
  try {
    const offered: unknown = JSON.parse(draft)
    if (isRecord(offered) && valuesOf(offered)) return offered
  } catch (error) {
    console.error(error)
  }
}

/**
 * Fills the form for a new item: with official data or a draft, and with some values of the item that was added last.
 */
export function useInitialValues(form: StockForm, draft: Draft, official?: Partial<OfficialGoodDraft>) {
  const { values, pictures, editing, copying } = form
  const page = usePage()
  if (editing || copying) return

  /** The values when the form was opened. Those that the user has changed since are kept. */
  let valuesAtStart: Partial<GoodValues> = {}
  async function takeOverLastItem() {
    const answer = await goodService.getLastInstoreGood().catch(console.error)
    if (answer?.code !== 200 || !answer.data) return
    const last = answer.data
    // Only new goods come in several pieces: who has entered their number has seen the condition.
    const { productNewOrOld, productCount } = valuesAtStart
    if (last.productNewOrOld?.id && values.productNewOrOld === productNewOrOld && values.productCount === productCount)
      values.productNewOrOld = last.productNewOrOld.id
    if (last.wareHouse?.id && values.wareHouseId === valuesAtStart.wareHouseId) values.wareHouseId = last.wareHouse
    // An account that was entered is that of another provider, who will be chosen next.
    if (!last.productProvider?.id || values.productProvider !== valuesAtStart.productProvider || values.payAccount)
      return
    values.productProvider = { id: last.productProvider.id, name: nameWithCode(last.productProvider) }
    fillPayAccount(form) // the cost may have been entered by now
  }

  let found: { versions: string[]; offered: Partial<LoadedGood> } | undefined
  async function offerDraft() {
    if (!found || !page.shown) return
    const { versions, offered } = found
    found = undefined
    // With poor reception the user has begun to enter the item by now.
    const warning = draft.read() ? '已填写的内容会被替换' : ''
    if ((await confirm({ title: '提示', message: `是否使用草稿？${warning}` })) !== 'confirm') return
    draft.taken = versions
    Object.assign(values, warning && valuesAtStart, valuesOf(offered))
    if (warning) void takeOverLastItem()
    pictures.value?.showBanner() // he may have left the form
  }
  /** The draft and its former versions. */
  async function findDraft() {
    const unfinished = await draft.unfinished
    if (unfinished) return [unfinished.draft, ...unfinished.former]
    const answer = await draft.load().catch(console.error)
    return answer?.code === 200 && answer.data ? [answer.data] : []
  }

  onMounted(() => {
    if (official) Object.assign(values, officialValues(official))
    valuesAtStart = { ...values }
  })
  // Sent after the form has been drawn, because requests take time, too.
  afterPaint(async () => {
    // The draft doesn't wait for the last item: with poor reception the user would begin to enter everything again.
    void takeOverLastItem()
    const versions = official ? [] : await findDraft()
    const offered = versions[0] && parse(versions[0])
    if (!offered) return
    found = { versions, offered }
    await offerDraft()
  })
  onShow(offerDraft)
}
