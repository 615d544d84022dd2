import {
  type CollectingForm,
  type CollectionLine,
  type States,
  doubtfulLines,
  hasMoneyMoved,
  leftOut,
  mergeCollection,
  paymentText,
} from '@/models/collection'
import { confirm } from '@/utils/dialogs'
import { isSame } from '@/utils/merge'
import { compare } from '@/utils/money'

// What others have collected while a form was open.

/** A form as the user has entered it, as it was loaded, and as the server has it now. */
type Forms = [entered: CollectingForm, before: CollectingForm, now: CollectingForm]
const collectionsOf = (forms: Forms) => forms.map(({ collection }) => collection) as States

/**
 * Asks whether an entered payment is the same as one that somebody has saved meanwhile. Undefined if the user closes the
 * question.
 */
async function askWhichPayment(lines: CollectionLine[]) {
  const answer = await confirm({
    title: '可能重复的收款',
    message: ['刚刚已保存了相同的收款：', ...lines.map(paymentText), '与您填写的是同一笔吗？'].join('\n'),
    cancelText: '不是，另收一笔',
    confirmText: '是同一笔',
    tellDismissal: true,
  })
  return answer === 'dismiss' ? undefined : answer === 'confirm' ? 'same' : 'further'
}

/** Adds this money to the merged form. False if the user closes the question about it. */
export async function addPayments(merged: CollectingForm, ...forms: Forms) {
  const [, before, now] = forms
  if (isSame(now.collection, before.collection)) return true
  const collections = collectionsOf(forms)
  const doubtful = doubtfulLines(...collections)
  const payment = doubtful.length ? await askWhichPayment(doubtful) : 'same'
  if (payment) merged.collection = mergeCollection(collections, payment === 'further')
  return !!payment
}

/** What the user is told about the money in the merged form before he saves it; empty if it is as he has entered it. */
export function moneyNotice({ collection }: CollectingForm, ...forms: Forms) {
  const [entered, , now] = forms
  if (!collection || !now.collection) return ''
  const collections = collectionsOf(forms)
  const hasOtherWallet = compare(collection.walletAmount, entered.collection!.walletAmount) !== 0
  // Also if nothing else was collected for it: what was paid too much for a sale also pays for its exchange.
  const notCounted = leftOut(collection, collections)
  if (!notCounted.length && !hasOtherWallet && !hasMoneyMoved(...collections)) return ''
  return (notCounted.length ? `您填写的以下收款没有计入：\n${notCounted.join('\n')}\n` : '') + '收款明细已有更新，'
}
