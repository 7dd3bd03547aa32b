import { storedFlag } from './storedValue'

/** Whether the dark theme was chosen; without a choice the phone's own setting holds. */
export const ThemeSqlite = storedFlag('theme_db.db', 'theme', 'isDark')
