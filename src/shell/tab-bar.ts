import { reactive } from 'vue'

export interface Tab {
  path: string
  text: string
  icon: string
  selectedIcon: string
  hidden?: boolean
}

export const tabBar = reactive({ tabs: [] as Tab[] })
export function setTabVisible(index: number, visible: boolean) {
  const tab = tabBar.tabs[index]
  if (tab) tab.hidden = !visible
}
