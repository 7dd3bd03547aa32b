// Runs in every measured page before its own scripts.

const shifts = []
const frames = []

function observe(type, see) {
  const observer = new PerformanceObserver(list => list.getEntries().forEach(see))
  observer.observe({ type, buffered: true })
}

observe('layout-shift', entry => entry.hadRecentInput || shifts.push(entry.value))
observe('long-animation-frame', entry => frames.push(entry.duration))

/** When an element that matches is painted and the page listens again, counted from the start of the navigation. */
const painted = selector =>
  new Promise(resolve => {
    function look() {
      if (document.querySelector(selector)) requestAnimationFrame(() => setTimeout(() => resolve(performance.now())))
      else requestAnimationFrame(look)
    }
    look()
  })

/** From the next tap until an element that matches is painted. */
const paintedAfterTap = selector =>
  new Promise(resolve => {
    const onTap = async ({ timeStamp }) => resolve((await painted(selector)) - timeStamp)
    addEventListener('click', onTap, { capture: true, once: true })
  })

const times = {}

async function watch(selectors) {
  for (const selector of selectors) times[selector] = await painted(selector)
  console.debug('landmarks painted')
}

window.bench = { times, watch, shifts, frames, painted, paintedAfterTap }
