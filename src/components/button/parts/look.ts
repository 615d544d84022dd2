/** Looks that both button components take. */
export interface ButtonLook {
  size?: 'large' | 'regular' | 'small' | 'mini'
  type?: 'default' | 'primary' | 'ghost' | 'linear'
  warning?: boolean
  /** Fully rounded ends. */
  round?: boolean
  disabled?: boolean
  loading?: boolean
  backgroundColor?: string
  fontColor?: string
  border?: string
}

export interface ButtonEvents {
  tap: [event: MouseEvent]
  click: [event: MouseEvent]
  /** For what must not run twice: of quick taps only the first counts. */
  'debounce-tap': []
}
