/** An iPhone's keyboard lies over the page, which stays as high as it was: `--covered` tells the styles how much it hides. */
export function trackKeyboardHeight() {
  window.visualViewport?.addEventListener('resize', ({ currentTarget }) => {
    const { height, scale } = currentTarget as VisualViewport
    // enlarged by two fingers, a page shows less too
    const covered = Math.max(0, Math.round(innerHeight - height * scale))
    document.documentElement.style.setProperty('--covered', `${covered}px`)
  })
}
