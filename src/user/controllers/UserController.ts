import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { UserModel } from '#/core/models/UserModel'

/** The signed-in customer, none for a guest. */
export class UserController extends ChangeNotifier {
  user: UserModel | undefined
  isLoading = false
  revalidateDelivery = false

  setLoading(isLoading: boolean) {
    this.isLoading = isLoading
    this.notifyListeners()
  }
}
