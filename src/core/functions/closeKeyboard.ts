/** The answer to what was typed is to be seen. */
export const closeKeyboard = () => (document.activeElement as HTMLElement | null)?.blur()
