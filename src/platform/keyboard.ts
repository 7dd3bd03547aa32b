/**
 * Sets `--covered` to the height of a keyboard that covers the page, as an iPhone's does. In the installed Android app, the page
 * shrinks instead, so the value stays 0.
 */
export function syncKeyboardHeightToCss() {
  const { visualViewport } = window
  if (!visualViewport) return
  const updateCoveredHeight = () => {
    const { height, scale } = visualViewport
    // `height` also shrinks when the customer zooms in. Multiplied by `scale`, it shrinks only because of the keyboard.
    const keyboardHeight = Math.max(0, Math.round(innerHeight - height * scale))
    document.documentElement.style.setProperty('--covered', `${keyboardHeight}px`)
  }
  visualViewport.addEventListener('resize', updateCoveredHeight)
  // Android's web view shrinks `visualViewport` shortly before the page, so update the value when the page has shrunk too
  addEventListener('resize', updateCoveredHeight)
}
