import { ChangeNotifier } from '#/core/ChangeNotifier'
import { Data } from './Data'

/** Which of the three sets of colours is on. The colours themselves stand in theme.css. */
export class ThemeModel extends ChangeNotifier {
  isDarkTheme = false

  /** Without a stored choice the phone's own setting holds; the store's own colours come before both. */
  apply(storedIsDark?: boolean) {
    const { applyPersonalColor } = Data.appConfig.theme
    this.isDarkTheme = applyPersonalColor || (storedIsDark ?? matchMedia('(prefers-color-scheme: dark)').matches)
    document.documentElement.dataset.theme = applyPersonalColor ? 'personal' : this.isDarkTheme ? 'dark' : 'light'
    this.notifyListeners()
  }
}
