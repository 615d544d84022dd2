import { openForAnswer } from '@/shell'

/** Asks whom the 95分 channel may call. Answers nothing if the user closes the drawer. */
export const openApplyBrawer = () => openForAnswer('pages/tab-pages/home/components/apply-brawer')
