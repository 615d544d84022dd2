import { onMounted } from 'vue'
import { afterPaint } from '@/hooks/after-paint'
import type { OfficialGoodDraft } from '@/models/check-price'
import type { LoadedGood, Media } from '@/models/good/record'
import { nameWithCode } from '@/models/source-item'
import { goodService } from '@/services/good'
import { onShow, usePage } from '@/shell'
import { confirm } from '@/utils/dialogs'
import type { Draft } from './draft'
import type { StockForm } from './form'
import { type GoodValues, valuesOf } from './values'

/** How long texts may be. Not each has a row in which the user could shorten it. */
const longest = { name: 50, dimension: 30, materialDescription: 30, color: 30, articleContent: 240 }
const shortened = (texts: Partial<Record<keyof typeof longest, string>>) =>
  Object.fromEntries(
    Object.entries(longest).map(([key, most]) => [key, texts[key as keyof typeof longest]?.slice(0, most) ?? '']),
  )

function parse(draft: string): Partial<LoadedGood> | undefined {
  try {
    return JSON.parse(draft) ?? undefined
  } catch (error) {
    console.error(error)
  }
}

/** What a new item begins with: official data, what the last one had, or a draft where the user wants it. */
export function useInitialValues(
  { values, pictures, kind, editing, copying }: StockForm,
  { unfinished }: Draft,
  official?: Partial<OfficialGoodDraft>,
) {
  const page = usePage()
  if (editing || copying) return

  /** As the form was opened: what the user has chosen since stays. */
  let first: Partial<GoodValues> = {}
  async function takeLast() {
    const answer = await goodService.getLastInstoreGood().catch(console.error)
    if (answer?.code !== 200 || !answer.data) return
    const last = answer.data
    if (last.productNewOrOld?.id && values.productNewOrOld === first.productNewOrOld)
      values.productNewOrOld = last.productNewOrOld.id
    if (last.wareHouse?.id && values.wareHouseId === first.wareHouseId) values.wareHouseId = last.wareHouse
    if (last.productProvider?.id && values.productProvider === first.productProvider)
      values.productProvider = { id: last.productProvider.id, name: nameWithCode(last.productProvider) }
  }

  let draft: Partial<LoadedGood> | undefined
  async function offerDraft() {
    if (!draft || !page.shown) return
    const offered = draft
    draft = undefined
    if ((await confirm({ title: '提示', message: '是否使用草稿？' })) !== 'confirm') return
    Object.assign(values, valuesOf(offered))
    pictures.value!.showBanner()
  }
  async function findDraft() {
    const kept = await unfinished
    if (kept) return parse(kept)
    const answer = await goodService.getGoodDraft({ status: kind.value }).catch(console.error)
    return answer?.code === 200 && answer.data ? parse(answer.data) : undefined
  }

  function takeOfficial({ pictures: urls = [], ...facts }: Partial<OfficialGoodDraft>) {
    Object.assign(values, facts, shortened(facts), {
      showimgUrlList: urls.map((url): Media => ({ url, type: 1 })),
    })
  }
  onMounted(() => {
    if (official) takeOfficial(official)
    first = { ...values }
  })
  // Each question takes time from the drawing.
  afterPaint(async () => {
    const [found] = await Promise.all([official ? undefined : findDraft(), takeLast()])
    draft = found
    await offerDraft()
  })
  onShow(offerDraft)
}
