import { ChangeNotifier } from '#/core/ChangeNotifier'
import { styleNavigationBar } from '#/platform/systemBars'
import { Data } from './Data'

/** Which of the three sets of colours is on. The colours themselves stand in theme.css. */
export class ThemeModel extends ChangeNotifier {
  isDarkTheme = false
  #darkModeQuery = matchMedia('(prefers-color-scheme: dark)')

  constructor() {
    super()
    this.#darkModeQuery.addEventListener('change', () => this.apply())
  }

  /** The store's own colours come before the phone's setting. */
  apply() {
    const { applyPersonalColor } = Data.appConfig.theme
    this.isDarkTheme = applyPersonalColor || this.#darkModeQuery.matches
    document.documentElement.dataset.theme = applyPersonalColor ? 'personal' : this.isDarkTheme ? 'dark' : 'light'
    void styleNavigationBar(this.isDarkTheme)
    this.notifyListeners()
  }
}
