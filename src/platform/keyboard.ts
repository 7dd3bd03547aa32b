/**
 * Keeps the CSS variable `--covered` equal to the height in pixels that an iPhone's keyboard covers at the bottom of the page. On
 * Android it stays 0, because the page itself gets lower there.
 */
export function syncKeyboardHeight() {
  window.visualViewport?.addEventListener('resize', ({ currentTarget }) => {
    const { height, scale } = currentTarget as VisualViewport
    // `height` also shrinks when the customer zooms in. Multiplied by `scale`, it shrinks only because of the keyboard.
    const covered = Math.max(0, Math.round(innerHeight - height * scale))
    document.documentElement.style.setProperty('--covered', `${covered}px`)
  })
}
