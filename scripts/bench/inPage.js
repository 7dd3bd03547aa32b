// Runs in every measured page, before the page's own scripts. `tools.ts` declares the type of `window.bench`.

const shifts = []
const frames = []

function observe(type, handleEntry) {
  const observer = new PerformanceObserver(list => list.getEntries().forEach(handleEntry))
  observer.observe({ type, buffered: true })
}

observe('layout-shift', entry => entry.hadRecentInput || shifts.push(entry.value))
observe('long-animation-frame', entry => frames.push(entry.duration))

/** Waits until an element is painted and the page can react to taps. Returns the time since the start of the navigation. */
const waitForPaint = selector =>
  new Promise(resolve => {
    function check() {
      if (document.querySelector(selector)) requestAnimationFrame(() => setTimeout(() => resolve(performance.now())))
      else requestAnimationFrame(check)
    }
    check()
  })

/** Returns the milliseconds from the next tap until an element is painted. */
const measureNextTap = selector =>
  new Promise(resolve => {
    const onTap = async ({ timeStamp }) => resolve((await waitForPaint(selector)) - timeStamp)
    addEventListener('click', onTap, { capture: true, once: true })
  })

const times = {}

/** Saves when each landmark is painted. The message at the end tells the measuring script to continue. */
async function watchLandmarks(selectors) {
  for (const selector of selectors) times[selector] = await waitForPaint(selector)
  console.debug('landmarks painted')
}

window.bench = { times, watchLandmarks, shifts, frames, waitForPaint, measureNextTap }
