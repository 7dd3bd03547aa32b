/** The answer to what was typed is to be seen. Whoever has pressed a button stays at it. */
export const closeKeyboard = () => document.querySelector<HTMLElement>(':is(input, textarea):focus')?.blur()
