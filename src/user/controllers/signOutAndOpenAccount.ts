import { scope } from '#/appConfig/scope'
import { Tab } from '#/routes/NavigatorStateKVO'
import { stack } from '#/routes/stack'

/**
 * Signs the customer out. Also opens the account tab, but only if they are still on the page where they tapped "sign out". Pass
 * that page's id as `pageOfTap` if you have waited for something since the tap.
 */
export async function signOutAndOpenAccount(pageOfTap?: string) {
  // check this before the sign-out, because that closes pages too
  const hasLeftPage = !!pageOfTap && stack.top?.id !== pageOfTap
  const signingOut = scope.userController.signOut()
  if (!hasLeftPage) void scope.navigatorState.changeTab(Tab.account, 'MySpacePage', {}, { force: true })
  await signingOut
}
