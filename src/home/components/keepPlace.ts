import { stack } from '#/routes/stack'

/**
 * Shelves come and go while another page covers the home: whoever returns finds what they left where it was.
 * The browser sees to that only as long as the home is shown.
 */
export function keepPlace() {
  let left: { thing: Element; top: number } | undefined

  return stack.addListener(() => {
    if (stack.top?.name !== 'HomePage') {
      left ??= inTheMiddle()
      return
    }
    if (!left) return
    const { thing, top } = left
    left = undefined
    // the page is drawn again by then, but not yet seen
    requestAnimationFrame(() => {
      const page = thing.closest('[data-page="HomePage"]')
      if (page) page.scrollTop += thing.getBoundingClientRect().top - top
    })
  })
}

function inTheMiddle() {
  const thing = document.elementFromPoint(innerWidth / 2, innerHeight / 2)
  return thing ? { thing, top: thing.getBoundingClientRect().top } : undefined
}
