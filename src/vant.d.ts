// Vant itself declares its components by tag. The build imports each one that a template uses.
declare module 'vue' {
  /** Attributes and events that Vant's components pass on to their element. */
  interface AllowedComponentProps {
    dir?: string
    disabled?: boolean
    inert?: boolean
    modelModifiers?: Record<string, true>
    role?: string
    tabindex?: number | string
    zIndex?: number
    onDrop?: (event: DragEvent) => unknown
    onInput?: (event: Event) => unknown
    onKeydown?: (event: KeyboardEvent) => unknown
    onPaste?: (event: ClipboardEvent) => unknown
    onTouchstart?: (event: TouchEvent) => unknown
  }
}

export {}
