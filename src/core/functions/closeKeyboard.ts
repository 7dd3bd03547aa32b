/** Closes the phone's keyboard by taking the focus from the text field. A focused button keeps its focus. */
export const closeKeyboard = () => document.querySelector<HTMLElement>(':is(input, textarea):focus')?.blur()
