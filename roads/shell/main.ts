// A small app that shows everything that the shell does. Its pages write their events to `window.log`.
import { type Component, type VNode, defineComponent, h, ref } from 'vue'
import '@/styles/base.css'
import * as appShell from '@/shell'
import { startShell } from '@/shell/start'
import { type OwnShell, useAnswerPage } from '@/shell/testing'
import { setOutsideRules } from '@/shell/navigation'

const shell = appShell as unknown as OwnShell

const { goBack, onBackPress, onHide, onLoad, onShow, onUnload, openForAnswer, openPage, usePage } = shell
const log: string[] = []

const page = (draw: () => () => (VNode | VNode[])[]) =>
  defineComponent(() => {
    const name = usePage().url.replace(/eventName=[^&]*/, '')
    onLoad(() => log.push(`load ${name}`))
    onShow(() => log.push(`show ${name}`))
    onHide(() => log.push(`hide ${name}`))
    onUnload(() => log.push(`unload ${name}`))
    const content = draw()
    return () => h('div', { class: 'content' }, content())
  })
const rows = () =>
  Array.from({ length: 100 }, (_, index) =>
    h('p', { class: 'row', style: 'margin: 16px 0', onClick: () => openPage('detail', { id: index }) }, `row ${index}`),
  )

const pages: Record<string, Component> = {
  home: page(() => () => [
    h('h1', 'home'),
    h('button', { class: 'list', onClick: () => openPage('list') }, 'list'),
    rows(),
  ]),
  mine: page(() => () => [h('h1', 'mine')]),
  list: page(() => {
    const answer = ref('')
    const ask = async () =>
      (answer.value = `answer ${JSON.stringify(await openForAnswer('dialog', { text: '50% & "更多" + ?', record: { a: ['中文&=+%'] } }))}`)
    return () => [
      h('button', { class: 'ask', onClick: ask }, 'ask'),
      h('input'),
      h('p', { class: 'answer' }, answer.value),
      rows(),
    ]
  }),
  detail: page(() => {
    const { query } = usePage()
    onBackPress((origin) => origin === 'backbutton' && !!query.locked)
    return () => [h('h1', `detail ${query.id}`), h('button', { class: 'back', onClick: () => goBack() }, 'back')]
  }),
  form: page(() => () => [h('p', { style: 'height: 900px' }), h('input'), h('p')]),
  dialog: page(() => {
    const { answer, leave } = useAnswerPage()
    const { query } = usePage()
    return () => [
      h('pre', JSON.stringify([query.text, query.record])),
      h('button', { class: 'yes', onClick: () => answer('yes') }, 'yes'),
      h('button', { class: 'none', onClick: () => answer([]) }, 'none'),
      h('button', { class: 'leave', onClick: () => leave() }, 'leave'),
    ]
  }),
  broken: defineComponent(() => {
    throw new Error('broken on purpose')
  }),
  breaking: page(() => {
    const record = ref<{ name: string } | null>({ name: 'whole' })
    return () => [h('button', { onClick: () => (record.value = null) }, record.value!.name)]
  }),
  slow: page(() => () => [h('h1', 'slow')]),
  failing: page(() => () => [h('h1', 'at last')]),
}

let failures = 1
const { app, restore } = startShell({
  routes: [
    { path: 'home', tab: 0, root: true },
    { path: 'mine', tab: 1, root: true },
    { path: 'list' },
    { path: 'detail' },
    { path: 'form', keyboard: 'resize', swipeBack: false },
    { path: 'dialog', transparent: true, motion: 'fade-in', swipeBack: false },
    { path: 'broken' },
    { path: 'breaking' },
    { path: 'slow' },
    { path: 'never' },
    { path: 'failing' },
    { path: 'stuck' },
  ],
  tabs: [
    { path: 'home', text: 'Home', icon: '', selectedIcon: '' },
    { path: 'mine', text: 'Mine', icon: '', selectedIcon: '', hidden: true },
  ],
  home: 'home',
  async load(path) {
    if (path === 'never') await new Promise(() => {})
    if (path === 'slow') await new Promise((arrive) => Object.assign(window, { arrive }))
    if (path === 'stuck') throw new Error('remembered')
    if (path === 'failing' && failures--) throw new Error('no network')
    return pages[path]!
  },
})
setOutsideRules(async () => ({ mayOpen: (path) => path !== 'dialog', openWeb: (url) => log.push(`web ${url}`) }))
app.mount('#app')
Object.assign(window, { shell, log })
;(await restore()) || (await shell.relaunch('home'))
shell.closeLaunchScreen()
Object.assign(window, { ready: true })
