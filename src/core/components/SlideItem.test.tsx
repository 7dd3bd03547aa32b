/*
 * Drives rows with scroll, click and focus events, and checks which row is open and where the
 * focus goes. The hooks give elements fixed widths and turn `scrollTo` into an immediate
 * `slideTo`, whose scroll event lets the row update its state as after a swipe. In these tests, a
 * closed row stands at 0 and a row that shows its actions at the right stands at 105.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { SlideAction } from './SlideAction'
import { SlideConfiguration, SlideItem, useSlideControls } from './SlideItem'

const rowWidth = 300
const actionWidth = 105

beforeEach(() => {
  vi.spyOn(HTMLElement.prototype, 'clientWidth', 'get').mockReturnValue(rowWidth)
  // The greatest scroll position becomes 405 - 300 = 105, so a row counts as open at the right
  // beyond half of that, 52.5.
  vi.spyOn(HTMLElement.prototype, 'scrollWidth', 'get').mockReturnValue(rowWidth + actionWidth)
  // scrolls at once, where a browser would animate
  vi.spyOn(HTMLElement.prototype, 'scrollTo').mockImplementation(function (this: HTMLElement, options) {
    // `open` asks for the whole `scrollWidth`, 405, but a browser stops at the greatest position,
    // so the value is cut to 105.
    slideTo(this, Math.min((options as ScrollToOptions).left!, actionWidth))
  })
})
afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
})

function slideTo(row: HTMLElement, left: number) {
  row.scrollLeft = left
  // `updateOpenEdge` runs only on a scroll event, so a new position alone wouldn't open the row.
  fireEvent.scroll(row)
}

test('only one row is open at a time; a tap on any row or a scroll of the page closes it and does nothing else', () => {
  const remove = vi.fn()
  const openProduct = vi.fn()
  render(
    <main>
      <SlideConfiguration>
        {['Serra', 'Lixa'].map(name => (
          <SlideItem key={name} endActions={<SlideAction onTap={() => remove(name)}>Excluir {name}</SlideAction>}>
            <button type="button" onClick={() => openProduct(name)}>
              {name}
            </button>
          </SlideItem>
        ))}
      </SlideConfiguration>
    </main>,
  )
  // The button with the name stands in the row's content, and the content in the row, hence two
  // parents.
  const [saw, sander] = ['Serra', 'Lixa'].map(name => screen.getByText(name).parentElement!.parentElement!) as [
    HTMLElement,
    HTMLElement,
  ]
  const scrollPositions = () => [saw.scrollLeft, sander.scrollLeft]

  slideTo(saw, actionWidth)
  // Opening this row closes the other one through the group that both share.
  slideTo(sander, actionWidth)
  expect(scrollPositions()).toEqual([0, actionWidth])

  // A `detail` above 0 marks a tap, which the row's content stops before it reaches the button.
  fireEvent.click(screen.getByText('Serra'), { detail: 1 })
  expect(scrollPositions()).toEqual([0, 0])
  expect(openProduct).not.toHaveBeenCalled()
  // No row is open now, so the click passes through.
  fireEvent.click(screen.getByText('Serra'))
  expect(openProduct).toHaveBeenCalledTimes(1)

  slideTo(saw, actionWidth)
  // The actions stand outside the row's content, so its click handler neither closes the row nor
  // stops this click.
  fireEvent.click(screen.getByText('Excluir Serra'))
  expect(remove.mock.calls).toEqual([['Serra']])
  fireEvent.scroll(screen.getByRole('main'))
  expect(scrollPositions()).toEqual([0, 0])

  // a scroll event that arrives after the row has been removed must not throw
  cleanup()
  fireEvent.scroll(saw)
})

function Options() {
  const slide = useSlideControls()
  return (
    <button type="button" onClick={() => slide.open()}>
      Opções
    </button>
  )
}

test('a button that opens a row moves the focus to the first action', () => {
  render(
    <main>
      <SlideItem endActions={<SlideAction onTap={() => undefined}>Excluir</SlideAction>}>
        <Options />
      </SlideItem>
    </main>,
  )
  const action = screen.getByText('Excluir')
  const row = action.parentElement!.parentElement!
  fireEvent.click(screen.getByText('Opções'))
  fireEvent.scroll(row)
  expect(document.activeElement).toBe(action)
  // a scroll that shows the focused action leaves the row open, a scroll after a tap closes it
  fireEvent.scroll(screen.getByRole('main'))
  expect(row.scrollLeft).toBe(actionWidth)
  action.setAttribute('data-by-tap', '')
  fireEvent.scroll(screen.getByRole('main'))
  expect(row.scrollLeft).toBe(0)
})

test('the actions at the left appear when one of them gets the focus', () => {
  render(
    <SlideItem startActions={<SlideAction onTap={() => undefined}>Comprar</SlideAction>}>
      <button type="button">Serra</button>
    </SlideItem>,
  )
  const action = screen.getByText('Comprar')
  const row = action.parentElement!.parentElement!
  // Moves the row away from 0 first, because otherwise the check below would pass without any
  // scroll.
  slideTo(row, actionWidth)
  action.focus()
  expect(row.scrollLeft).toBe(0)
})

test('after a focused row is removed, a neighbour gets the focus, or the page if the list is empty', () => {
  // With actions at the left, the first button of a row isn't the one in its content, so focusing
  // the wrong one would show.
  const list = (names: string[]) => (
    <section data-page="CartPage" tabIndex={-1}>
      <ul>
        {names.map(name => (
          <li key={name}>
            <SlideItem
              startActions={<SlideAction onTap={() => undefined}>Comprar</SlideAction>}
              endActions={<SlideAction onTap={() => undefined}>Excluir {name}</SlideAction>}
            >
              <button type="button">{name}</button>
            </SlideItem>
          </li>
        ))}
      </ul>
    </section>
  )
  const { rerender, container } = render(list(['Serra', 'Lixa', 'Trena']))
  const remove = (name: string, ...remaining: string[]) => {
    // The focus must be inside the row before it is removed, or `moveFocusToNeighbour` returns
    // early.
    screen.getByText(`Excluir ${name}`).closest('button')!.focus()
    rerender(list(remaining))
    return document.activeElement
  }
  expect(remove('Lixa', 'Serra', 'Trena')).toBe(screen.getByText('Trena'))
  // `Trena` was the last row, so there is no next one and the previous row gets the focus.
  expect(remove('Trena', 'Serra')).toBe(screen.getByText('Serra'))
  expect(remove('Serra')).toBe(container.firstElementChild)
})
