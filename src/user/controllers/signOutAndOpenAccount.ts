import { scope } from '#/appConfig/scope'
import { Tab } from '#/routes/NavigatorStateKVO'
import { stack } from '#/routes/stack'

/**
 * Signs the customer out. Opens the account tab if `page`, where they tapped the button for it, is still on top. Pass the page if
 * you have waited for something since the tap.
 */
export async function signOutAndOpenAccount(page = stack.top?.id) {
  // check this first: the sign-out replaces the open pages
  const isOnPage = stack.top?.id === page
  const signingOut = scope.userController.signOut()
  if (isOnPage) void scope.navigatorState.changeTab(Tab.account, 'MySpacePage', {}, { force: true })
  await signingOut
}
