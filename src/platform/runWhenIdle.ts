export function runWhenIdle(work: () => unknown) {
  if ('requestIdleCallback' in globalThis) requestIdleCallback(() => void work(), { timeout: 1000 })
  // some browsers can't tell when they are idle
  else setTimeout(work, 300)
}
