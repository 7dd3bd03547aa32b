/**
 * The ring is for those who find their way with keys. WebKit draws it also round what a script focuses after a tap, as a
 * dialog does, and every engine after the "OK" of a phone's keyboard: such a focus is marked.
 */
export function markFocusByTap() {
  let isByTap = false
  addEventListener('pointerdown', () => (isByTap = true), { capture: true })
  const onKey = ({ key, target }: KeyboardEvent) => {
    const isTyping = key !== 'Tab' && (target as Element).matches(':read-write')
    isByTap &&= isTyping
  }
  addEventListener('keydown', onKey, { capture: true })
  addEventListener('focusin', ({ target }) => (target as Element).toggleAttribute('data-by-tap', isByTap))
}
