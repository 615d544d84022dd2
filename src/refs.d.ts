import 'vue'

declare module 'vue' {
  /**
   * A ref is always true, even if its value isn't. With this method, which no ref has, the compiler takes it for a promise,
   * and reports conditions that lack ".value".
   */
  interface Ref<T = any, S = T> {
    /** @deprecated */
    then(never: (value: never) => void): never
  }
}
