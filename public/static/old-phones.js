// What the oldest phones lack and the app uses; only they load it, before the app's own scripts.
;(() => {
  /** @param {object} target @param {object} members */
  function fill(target, members) {
    for (const name of Object.keys(members))
      if (!(name in target))
        Object.defineProperty(target, name, { value: members[name], configurable: true, writable: true })
  }

  function at(index) {
    const place = Math.trunc(index) || 0
    return this[place < 0 ? this.length + place : place]
  }
  fill(String.prototype, { at })
  fill(Array.prototype, {
    at,
    findLastIndex(test, self) {
      let index = this.length - 1
      while (index >= 0 && !test.call(self, this[index], index, this)) index--
      return index
    },
    findLast(test, self) {
      return this[this.findLastIndex(test, self)]
    },
    toReversed() {
      return Array.from(this).reverse()
    },
    toSorted(compare) {
      return Array.from(this).sort(compare)
    },
    toSpliced(...change) {
      const copy = Array.from(this)
      copy.splice(...change)
      return copy
    },
    with(index, value) {
      const copy = Array.from(this)
      copy[index < 0 ? copy.length + index : index] = value
      return copy
    },
  })
  fill(Object, { hasOwn: (object, name) => Object.prototype.hasOwnProperty.call(object, name) })

  fill(URL, {
    canParse(address, base) {
      try {
        return !!new URL(address, base)
      } catch {
        return false
      }
    },
  })
  // Enough for a finger: what is inert hears no taps.
  if (!('inert' in HTMLElement.prototype)) {
    Object.defineProperty(HTMLElement.prototype, 'inert', {
      configurable: true,
      get() {
        return this.hasAttribute('inert')
      },
      set(inert) {
        this.toggleAttribute('inert', !!inert)
      },
    })
    document.head.append(
      Object.assign(document.createElement('style'), {
        textContent: '[inert], [inert] * { pointer-events: none !important }',
      }),
    )
  }
})()
