/**
 * From now on, sets `data-by-tap` on each element that gets the focus after a tap, so that the styles can hide its focus ring.
 * Only customers who navigate with keys need the ring. But WebKit also draws it when a script moves the focus after a tap, for
 * example into a dialog, and all browsers draw it after the "OK" key of a phone's keyboard.
 */
export function startMarkingElementsFocusedByTap() {
  let isNavigatingByTap = false
  const noteTapNavigation = () => {
    isNavigatingByTap = true
  }
  const noteKeyNavigation = ({ key, target }: KeyboardEvent) => {
    // in a text field, only Tab moves the focus: all other keys edit the text, move the cursor or send the form
    const isTyping = key !== 'Tab' && (target as Element).matches(':read-write')
    if (!isTyping) isNavigatingByTap = false
  }
  addEventListener('pointerdown', noteTapNavigation, { capture: true })
  addEventListener('keydown', noteKeyNavigation, { capture: true })
  addEventListener('focusin', ({ target }) => (target as Element).toggleAttribute('data-by-tap', isNavigatingByTap))
}
