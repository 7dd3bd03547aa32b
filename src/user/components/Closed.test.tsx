/*
 * Stacks a customer's page and the sign-in over the home page, then switches the customer while
 * the sign-in still lies on top. After the sign-in is popped, the page below must go too, which
 * leaves the home page on top.
 */
import { act, render } from '@testing-library/preact'
import { expect, test, vi } from 'vitest'
import { useNotifier, ValueNotifier } from '#/core/ChangeNotifier'
import { PageStack } from '#/routes/PageStack'
import { pop, provide, push, replaceAll, stack } from '#/routes/stack'
import { Closed } from './Closed'

test('a page of the former customer closes once the sign-in over it has', async () => {
  const isSomebodyElse = new ValueNotifier(false)
  provide('HomePage', () => <p>Vitrine</p>)
  provide('SearchPage', () => (useNotifier(isSomebodyElse).value ? <Closed /> : <p>Avaliação de Ana</p>))
  provide('LoginPage', () => <p>Entrar</p>)
  void replaceAll('HomePage')
  render(<PageStack />)
  act(() => void push('SearchPage'))
  act(() => void push('LoginPage'))
  act(() => {
    // From here `SearchPage` renders `Closed` instead of the review, although it isn't the top
    // page.
    isSomebodyElse.value = true
  })
  act(() => pop())
  await vi.waitFor(() => expect(stack.top?.name).toBe('HomePage'))
})
