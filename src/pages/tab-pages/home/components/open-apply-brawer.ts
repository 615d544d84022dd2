import { openForAnswer } from '@/shell'

/** Asks whom the 95分 channel may call; nothing where the user leaves the question. */
export const openApplyBrawer = () => openForAnswer('pages/tab-pages/home/components/apply-brawer')
