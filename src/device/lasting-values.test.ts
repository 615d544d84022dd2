/*
 * Runs several tabs of the app within one process and checks whose values survive. Each tab has
 * its own copy of the modules, while the imitated IndexedDB and localStorage are common to all, as
 * on a phone. Spies make the database full or unreachable for a while. Most tests then open a
 * fresh tab at the end, because only that shows what was really stored, not what an older tab
 * remembers.
 */
import 'fake-indexeddb/auto'
import { beforeEach, expect, test, vi } from 'vitest'

/**
 * `vi.mock` is moved above the imports, so the function that it uses has to be hoisted as well.
 */
const restartApp = vi.hoisted(() => vi.fn())
vi.mock('./app', () => ({ restartApp }))

const SESSION = 'VNX_USER_INFO'
const [owner, sales] = [
  { userId: '1', signIn: 'a' },
  { userId: '2', signIn: 'b' },
]

/** A page that has just loaded; all of them share the phone. */
async function openTab() {
  // Without this the import would return the same modules again, and two tabs would share what
  // they know of their session.
  vi.resetModules()
  const { storage } = await import('./storage')
  // The first read lets the tab meet the stored session before another tab changes it.
  await storage.getStorage(SESSION)
  return storage
}
let tab: Awaited<ReturnType<typeof openTab>>
beforeEach(async () => {
  // Small storage is new for each test. The database isn't emptied, so the lines below overwrite
  // the session and the rights that an earlier test has left.
  const small = new Map<string, string>()
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => small.get(key) ?? null,
    setItem: (key: string, text: string) => small.set(key, text),
    removeItem: (key: string) => small.delete(key),
  })
  tab = await openTab()
  await tab.setStorage(SESSION, owner)
  await tab.setStorage('rights', 'all')
  restartApp.mockClear()
})

test.each([
  ['is over', undefined],
  ['belongs to somebody else', sales],
  ["is the user's next one", { ...owner, signIn: 'c' }],
])('a tab whose session %s stores nothing, reads nothing and starts anew', async (_, next) => {
  const other = await openTab()
  await other.removeStorage(SESSION)
  if (next) await other.setStorage(SESSION, next)
  await other.setStorage('rights', 'few')

  // Functions, not promises: each step begins only after the one before has been checked, and has
  // to cause a restart by itself.
  const steps = [
    () => tab.setStorage(SESSION, { ...owner, token: 'renewed' }),
    () => tab.removeStorage(SESSION),
    () => tab.setStorage('rights', 'all'),
    () => tab.getStorage('rights'),
  ]
  for (const step of steps) {
    await expect(step()).rejects.toThrow()
    expect(restartApp).toHaveBeenCalled()
    restartApp.mockClear()
  }
  const later = await openTab()
  // Neither the renewed token, nor the removal, nor "all" has got through.
  expect([await later.getStorage(SESSION), await later.getStorage('rights')]).toEqual([next, 'few'])
})

test('who signs in where nobody has heard of another session takes the phone over', async () => {
  await tab.removeStorage(SESSION)
  const other = await openTab()
  await tab.setStorage(SESSION, owner)
  // The other tab loaded while nobody was signed in and hasn't heard of the owner. Its sign-in
  // therefore wins, and the removal asked for in the same moment already belongs to the new
  // session.
  await Promise.all([other.setStorage(SESSION, sales), other.removeStorage('rights')])
  expect(restartApp).not.toHaveBeenCalled()
  await expect(tab.getStorage('rights')).rejects.toThrow()
  const later = await openTab()
  expect([await later.getStorage(SESSION), await later.getStorage('rights')]).toEqual([sales, undefined])
})

test('what a tab has begun to store before somebody else signs in does not come after it', async () => {
  const other = await openTab()
  // Nothing is awaited between the four calls, so their order here is the order in which they are
  // asked. The owner's first write precedes his sign-out and succeeds; his second follows the
  // other user's sign-in and is rejected.
  const steps = [tab.setStorage(SESSION, { ...owner, token: 'renewed' }), other.removeStorage(SESSION)]
  steps.push(other.setStorage(SESSION, sales), tab.setStorage(SESSION, { ...owner, token: 'renewed again' }))
  expect((await Promise.allSettled(steps)).map(({ status }) => status)).toEqual([
    ...['fulfilled', 'fulfilled', 'fulfilled'],
    'rejected',
  ])
  expect(await other.getStorage(SESSION)).toEqual(sales)
})

test('tabs of one session go on beside each other when its token is renewed', async () => {
  const other = await openTab()
  // The session is the same because `signIn` is still "a"; above, the same user with "c" counted
  // as another session.
  await other.setStorage(SESSION, { ...owner, token: 'renewed' })
  expect(await tab.getStorage(SESSION)).toMatchObject({ token: 'renewed' })
  expect(restartApp).not.toHaveBeenCalled()
})

test('a user can work on a phone that has no room for his session', async () => {
  await tab.removeStorage(SESSION)
  // A full phone shows itself by an aborted transaction. Only `put` fails here, so both writes are
  // rejected while the removal, which uses `delete`, succeeds.
  const full = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (this: IDBObjectStore) {
    this.transaction.abort()
    return {} as IDBRequest<IDBValidKey>
  })
  const steps = [tab.setStorage(SESSION, sales), tab.setStorage('rights', 'few'), tab.removeStorage('rights')]
  const results = await Promise.allSettled(steps)
  full.mockRestore()
  expect(results.map(({ status }) => status)).toEqual(['rejected', 'rejected', 'fulfilled'])
  expect(restartApp).not.toHaveBeenCalled()
})

test('whoever signs out on a full phone stays signed out', async () => {
  // The sign-out is to make room by deleting a database, so there have to be two before it; one is
  // left afterwards.
  await vi.waitFor(async () => expect(await indexedDB.databases()).toHaveLength(2))
  const makesRoom = vi.spyOn(indexedDB, 'deleteDatabase')
  // Taken before the spy replaces it, so that removals can work again once room has been made.
  const remove = IDBObjectStore.prototype.delete
  const full = vi.spyOn(IDBObjectStore.prototype, 'delete').mockImplementation(function (this: IDBObjectStore, key) {
    // Removals fail until a database has been deleted, so the sign-out succeeds only if it tries
    // again after that.
    if (makesRoom.mock.calls.length) return remove.call(this, key)
    this.transaction.abort()
    return {} as IDBRequest<undefined>
  })
  await tab.removeStorage(SESSION).finally(() => full.mockRestore())
  expect(await indexedDB.databases()).toHaveLength(1)
  expect(await (await openTab()).getStorage(SESSION)).toBeUndefined()
})

/** Does to the open pages what iPhones do to apps in the background. */
function loseDatabase() {
  // Throws at once, both for a connection that is open and for an attempt to open a new one, so a
  // page can't recover by reconnecting.
  const lost = () => {
    throw new DOMException('Connection to Indexed Database server lost', 'UnknownError')
  }
  const spies = [
    vi.spyOn(IDBDatabase.prototype, 'transaction').mockImplementation(lost),
    vi.spyOn(indexedDB, 'open').mockImplementation(lost),
  ]
  return () => spies.forEach((spy) => spy.mockRestore())
}

test('without the database a sign-out, a sign-in and a draft still hold when the app starts again', async () => {
  const other = await openTab()
  const reload = loseDatabase()
  await tab.setStorage('draft', 1)
  // Replaces the first draft among the late changes, as session and key are the same; only 2 is
  // left to be caught up on.
  await tab.setStorage('draft', 2)
  await tab.removeStorage(SESSION)
  // The other tab can't ask the database either, yet has to learn of the sign-out.
  await expect(other.setStorage(SESSION, { ...owner, token: 'renewed' })).rejects.toThrow()
  expect(restartApp).toHaveBeenCalledOnce()
  reload()
  // Loading the modules catches up on the late changes, before the first read is answered.
  const later = await openTab()
  expect([await later.getStorage(SESSION), await later.getStorage('draft')]).toEqual([undefined, 2])

  const reloadAgain = loseDatabase()
  await later.setStorage(SESSION, sales)
  await later.removeStorage('rights')
  reloadAgain()
  const last = await openTab()
  expect([await last.getStorage(SESSION), await last.getStorage('rights')]).toEqual([sales, undefined])
  // Late changes must be forgotten once they are made; made again by the next tab, they could
  // replace this newer draft.
  await last.setStorage('draft', 3)
  expect(await (await openTab()).getStorage('draft')).toBe(3)
})

test('a page without the database knows and changes what was stored before', async () => {
  await tab.setStorage('attempts', ['a'])
  const { copyValues } = await import('./lasting-values')
  // Fills the copy that answers once the database is lost. The modules weren't reset since
  // `openTab`, so this is the tab's own copy.
  await copyValues()
  await tab.updateStorage<string[]>('attempts', (list = []) => [...list, 'b'])
  const reload = loseDatabase()
  // The database can't tell the list any more. The copy has to know "b" too, or the result would
  // be "a", "c".
  await tab.updateStorage<string[]>('attempts', (list = []) => [...list, 'c'])
  expect([await tab.getStorage('rights'), await tab.getStorage('attempts')]).toEqual(['all', ['a', 'b', 'c']])
  await tab.removeStorage('rights')
  expect(await tab.getStorage('rights')).toBeUndefined()
  reload()
  const later = await openTab()
  expect([await later.getStorage('rights'), await later.getStorage('attempts')]).toEqual([undefined, ['a', 'b', 'c']])
})

test('a tab that has lost its database still hears that its session is over', async () => {
  const other = await openTab()
  const reload = loseDatabase()
  // No copy was made in this tab, so the error itself comes through; it must not be mistaken for
  // the end of the session.
  await expect(tab.getStorage('rights')).rejects.toThrow('lost')
  expect(restartApp).not.toHaveBeenCalled()
  reload()
  await other.removeStorage(SESSION)
  await expect(tab.getStorage('rights')).rejects.toThrow()
  expect(restartApp).toHaveBeenCalledOnce()
})

test('what a page without the database stored does not count after somebody else has signed in', async () => {
  const reload = loseDatabase()
  await tab.setStorage(SESSION, { ...owner, token: 'renewed' })
  const late = localStorage.getItem('late-changes')!
  // Hides the late change from the tabs that open next, so that it turns up only after the other
  // user has signed in. It carries the owner's session and must then be dropped.
  localStorage.removeItem('late-changes')
  reload()
  const other = await openTab()
  await other.removeStorage(SESSION)
  await other.setStorage(SESSION, sales)
  localStorage.setItem('late-changes', late)
  expect(await (await openTab()).getStorage(SESSION)).toEqual(sales)
})

test('a page that is left keeps no other page from the database, and goes on when the user comes back', async () => {
  const leave: ((event: { persisted: boolean }) => void)[] = []
  // Collects the handlers for leaving the page, so that the test can call one by hand.
  vi.stubGlobal('addEventListener', (type: string, act: () => void) => type === 'pagehide' && leave.push(act))
  const left = await openTab()
  const broken = vi.spyOn(IDBTransaction.prototype, 'abort')
  const steps = [left.setStorage('rights', 'few'), left.getStorage('rights')]
  for (let time = 0; time < 20; time++) await Promise.resolve() // both have begun, and none can have ended
  // `persisted` means that the browser may keep the page and show it again. Both open transactions
  // are aborted, yet both calls still have to succeed, which takes a second attempt.
  leave[0]!({ persisted: true })
  expect(broken).toHaveBeenCalledTimes(steps.length)
  expect((await Promise.all(steps))[1]).toBe('few')
})
