import { ChangeNotifier } from '#/core/ChangeNotifier'
import { styleSystemBars } from '#/platform/systemBars'
import { Data } from './Data'

/** Chooses one of the three themes in `theme.css`: light, dark or personal. The personal one has the store's own colours. */
export class ThemeModel extends ChangeNotifier {
  isDarkTheme = false
  #darkModeQuery = matchMedia('(prefers-color-scheme: dark)')

  constructor() {
    super()
    this.#darkModeQuery.addEventListener('change', () => this.applyTheme())
  }

  /** Applies the theme with the store's own colours if the store has turned it on. Otherwise follows the phone: light or dark. */
  applyTheme() {
    const { applyPersonalColor: hasPersonalTheme } = Data.appConfig.theme
    const phoneTheme = this.#darkModeQuery.matches ? 'dark' : 'light'
    const theme = hasPersonalTheme ? 'personal' : phoneTheme
    // the personal theme is dark too
    this.isDarkTheme = theme !== 'light'
    document.documentElement.dataset.theme = theme
    void styleSystemBars(this.isDarkTheme)
    this.notifyListeners()
  }
}
