/** WebKit draws the ring of the keyboard also round what a script focuses after a tap, as a dialog does: such a focus is marked. */
export function markFocusByTap() {
  let isByTap = false
  const onInput = ({ type }: Event) => {
    isByTap = type === 'pointerdown'
  }
  addEventListener('pointerdown', onInput, { capture: true })
  addEventListener('keydown', onInput, { capture: true })
  addEventListener('focusin', ({ target }) => (target as Element).toggleAttribute('data-by-tap', isByTap))
}
