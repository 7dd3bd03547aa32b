/**
 * Sets the CSS variable `--covered` to the height of the page that an iPhone's keyboard covers. Android makes the page lower
 * instead, so there it stays 0.
 */
export function syncKeyboardHeight() {
  window.visualViewport?.addEventListener('resize', ({ currentTarget }) => {
    const { height, scale } = currentTarget as VisualViewport
    // `height` also shrinks when the customer zooms in: multiplied by `scale`, only the keyboard counts
    const covered = Math.max(0, Math.round(innerHeight - height * scale))
    document.documentElement.style.setProperty('--covered', `${covered}px`)
  })
}
