// Files that run one after the other share a browser, but each begins on a phone that has stored nothing.
await new Promise((done) => {
  Object.assign(indexedDB.deleteDatabase('app'), { onsuccess: done, onerror: done, onblocked: done })
})
export {}
