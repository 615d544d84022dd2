import type { InjectionKey, Ref } from 'vue'

/** How often the check of the form around it has refused to save. Each time its goods show what they lack. */
export const refusalsKey: InjectionKey<Readonly<Ref<number>>> = Symbol('refusals of the form')
