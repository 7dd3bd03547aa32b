import { ChangeNotifier } from '#/core/ChangeNotifier'

/** The one checkout in progress. */
export class CheckoutController extends ChangeNotifier {
  totalQuantity = 0
}
