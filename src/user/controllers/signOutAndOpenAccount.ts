import { scope } from '#/appConfig/scope'
import { Tab } from '#/routes/NavigatorStateKVO'
import { stack } from '#/routes/stack'

/** Signs out, and leads to the account's tab whoever still looks at the page where they asked for it. */
export async function signOutAndOpenAccount(page = stack.top?.id) {
  const isShown = stack.top?.id === page
  const isOut = scope.userController.signOut()
  if (isShown) void scope.navigatorState.changeTab(Tab.account, 'MySpacePage', {}, { force: true })
  await isOut
}
