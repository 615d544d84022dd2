const NAME = 'spare-room'
/** In bytes: an iPhone needs about 16 KB to delete a value. */
const SIZE = 2 ** 16

/**
 * A full iPhone takes no change of a database, not even a deletion: whoever has signed out would be signed in again at
 * the next start. It does delete whole databases, so there is one that only takes up room.
 */
export const spareRoom = {
  keep() {
    const request = indexedDB.open(NAME, 1)
    request.onupgradeneeded = () => request.result.createObjectStore('room').put(new Uint8Array(SIZE), 0)
    request.onsuccess = () => request.result.close()
  },
  giveUp: () =>
    new Promise<void>((done) => {
      const request = indexedDB.deleteDatabase(NAME)
      request.onsuccess = request.onerror = () => done()
    }),
}
