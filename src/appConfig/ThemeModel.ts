import { ChangeNotifier } from '#/core/ChangeNotifier'
import { fitSystemBars } from '#/platform/systemBars'
import { Data } from './Data'

/** Which of the three sets of colours is on. The colours themselves stand in theme.css. */
export class ThemeModel extends ChangeNotifier {
  isDarkTheme = false
  #phone = matchMedia('(prefers-color-scheme: dark)')

  constructor() {
    super()
    this.#phone.addEventListener('change', () => this.apply())
  }

  /** The store's own colours come before the phone's setting. */
  apply() {
    const { applyPersonalColor } = Data.appConfig.theme
    this.isDarkTheme = applyPersonalColor || this.#phone.matches
    document.documentElement.dataset.theme = applyPersonalColor ? 'personal' : this.isDarkTheme ? 'dark' : 'light'
    void fitSystemBars(this.isDarkTheme)
    this.notifyListeners()
  }
}
