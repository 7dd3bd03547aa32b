import { scope } from '#/appConfig/scope'
import { Tab } from '#/routes/NavigatorStateKVO'

/** Signs out and leaves nothing of the customer on the stack, whichever page is shown by then. */
export async function endSession() {
  const isOut = scope.userController.signOut()
  void scope.navigatorState.changeTab(Tab.account, 'MySpacePage', {}, { force: true })
  await isOut
}
