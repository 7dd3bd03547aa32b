import { scope } from '#/appConfig/scope'
import { Tab } from '#/routes/NavigatorStateKVO'
import { stack } from '#/routes/stack'

/**
 * Signs the customer out. Also opens the account tab, but only if they are still on the page where they tapped "sign out". Pass
 * that page as `pageOfTap` if you have waited for something since the tap.
 */
export async function signOutAndOpenAccount(pageOfTap = stack.top?.id) {
  // False only if the caller has waited since the tap. Check it first, because the sign-out replaces the open pages.
  const isOnPage = stack.top?.id === pageOfTap
  const signingOut = scope.userController.signOut()
  if (isOnPage) void scope.navigatorState.changeTab(Tab.account, 'MySpacePage', {}, { force: true })
  await signingOut
}
