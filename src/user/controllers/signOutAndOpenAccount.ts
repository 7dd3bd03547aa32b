import { scope } from '#/appConfig/scope'
import { Tab } from '#/routes/NavigatorStateKVO'
import { stack } from '#/routes/stack'

/**
 * Signs the customer out and opens the account tab. If you have waited for something since they tapped "sign out", pass the id of
 * the page of the tap as `pageOfTap`: the account tab then opens only if they are still on that page.
 */
export async function signOutAndOpenAccount(pageOfTap?: string) {
  // check this before `signOut`, which itself closes pages
  const hasLeftPage = !!pageOfTap && stack.top?.id !== pageOfTap
  const signingOut = scope.userController.signOut()
  if (!hasLeftPage) void scope.navigatorState.changeTab(Tab.account, 'MySpacePage', {}, { force: true })
  await signingOut
}
