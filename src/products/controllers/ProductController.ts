import { ChangeNotifier } from '#/core/ChangeNotifier'

/** The home's shelves and banners. */
export class ProductController extends ChangeNotifier {
  isLoading = false
}
