/** The props for the look of both button components. */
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
  /** For actions that must not run twice: of several quick taps only the first is emitted. */
  'debounce-tap': []
}
