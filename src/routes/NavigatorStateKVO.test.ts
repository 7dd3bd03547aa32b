/*
 * Taps on tabs through `changeTab` and checks the open pages and the marked tab. The navigator
 * listens to the shared `stack`, so plain calls of `push` and `pop` can change the marked tab as
 * well. The promise of `push` settles only when that page closes. Where `changeTab` waits for it,
 * a test uses `void`, because `await` would hold up the test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { UserController } from '#/user/controllers/UserController'
import { NavigatorStateKVO, Tab } from './NavigatorStateKVO'
import { pop, push, replaceAll, stack } from './stack'

let navigator: NavigatorStateKVO
const pages = () => stack.entries.map(({ name }) => name)

beforeEach(() => {
  Object.assign(Data.genericConfig, { habilitaOutlet: false, habilitaSorteio: false })
  scope.userController = new UserController()
  void replaceAll('HomePage')
  navigator = new NavigatorStateKVO()
})

test('a tab replaces all open pages, but the cart opens above them, and only once', async () => {
  void push('SearchPage')
  await navigator.changeTab(Tab.categories, 'CategoriesPage', {})
  expect([pages(), navigator.currentIndex]).toEqual([['CategoriesPage'], Tab.categories])
  void navigator.changeTab(Tab.cart, 'CartPage', {})
  void navigator.changeTab(Tab.cart, 'CartPage', {})
  expect([pages(), navigator.currentIndex]).toEqual([['CategoriesPage', 'CartPage'], Tab.categories])
})

test('the current tab goes back to its own page, and opens a new one only with `force`', async () => {
  const { id } = stack.top!
  await navigator.changeTab(Tab.home, 'HomePage', {})
  void push('SearchPage')
  await navigator.changeTab(Tab.home, 'HomePage', {})
  expect(stack.entries.map(entry => entry.id)).toEqual([id])
  await navigator.changeTab(Tab.home, 'HomePage', {}, { force: true })
  // `force` skips both shortcuts, so `replaceAll` opens a new entry, which has its own id although
  // the name is the same.
  expect(stack.top!.id).not.toBe(id)
})

test('the outlet opens above the home, whose tab is marked again afterwards', () => {
  Data.genericConfig.habilitaOutlet = true
  void navigator.changeTab(Tab.third, 'OutletPage', { isTab: true })
  expect([pages(), navigator.currentIndex]).toEqual([['HomePage', 'OutletPage'], Tab.third])
  pop()
  expect(navigator.currentIndex).toBe(Tab.home)
})

test('a search above the favourites doesn’t mark the third tab if that opens the outlet', () => {
  Data.genericConfig.habilitaOutlet = true
  void replaceAll('MySpacePage')
  void push('FavoritesPage', { isMenuTab: false })
  void push('SearchPage')
  // `findLast` passes over 'SearchPage', which isn't in `tabByPage`, and the favourites, whose
  // `isMenuTab` is false, and reaches 'MySpacePage', which has tab 3.
  expect(navigator.currentIndex).toBe(Tab.account)
})

test('if the store changes what the third tab opens, a tap on it opens the new page', async () => {
  await navigator.changeTab(Tab.third, 'FavoritesPage', { isMenuTab: true })
  Data.genericConfig.habilitaOutlet = true
  // The third tab is marked already, but no 'OutletPage' is in the stack, so there is nothing to
  // go back to, and the outlet is pushed.
  void navigator.changeTab(Tab.third, 'OutletPage', { isTab: true })
  expect(pages()).toEqual(['FavoritesPage', 'OutletPage'])
})

test('after a reload on a page above a tab, the tab is still marked and goes back to its own page', async () => {
  void replaceAll('MySpacePage')
  void push('MyDataPage')
  // A new navigator starts at `Tab.home` and has to read the tab from the pages that are open
  // already, as after a reload.
  navigator = new NavigatorStateKVO()
  expect(navigator.currentIndex).toBe(Tab.account)
  await navigator.changeTab(Tab.account, 'MySpacePage', {})
  expect(pages()).toEqual(['MySpacePage'])
})

test('after a page without a tab, the tab of the page below is marked again', () => {
  void push('BusinessPage')
  navigator.currentIndex = Tab.none
  pop()
  expect(navigator.currentIndex).toBe(Tab.home)
})

test.each([
  ['signs in', true, ['PrizeDrawPage'], Tab.third],
  ['closes the sign-in', false, ['HomePage'], Tab.home],
])('the prize draw opens only for a customer: a guest %s', async (_, signsIn, expected, tab) => {
  Object.assign(Data.genericConfig, { habilitaOutlet: true, habilitaSorteio: true })
  void navigator.changeTab(Tab.third, 'PrizeDrawPage', {}, { isGated: true })
  expect(pages()).toEqual(['HomePage', 'LoginPage'])
  // The user must be set before `pop`: closing the sign-in lets `changeTab` go on, and it gives up
  // if there is still no user.
  if (signsIn) scope.userController.user = {} as UserController['user']
  pop()
  await vi.waitFor(() => expect(pages()).toEqual(expected))
  expect(navigator.currentIndex).toBe(tab)
})
