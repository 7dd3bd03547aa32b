/*
 * Registers the two feedback pages with their titles and addresses; the code of each is imported
 * only when its `load` is called.
 */
import type { NoParams, PageTable } from '#/routes/table'

export type FeedbackAppPages = {
  FeedbackAppPage: NoParams
  GreetingsPage: NoParams
}

export const feedbackAppPages: PageTable<FeedbackAppPages> = {
  FeedbackAppPage: {
    title: 'Avalie o APP',
    address: '/avalie-o-app',
    load: () => import('./FeedbackAppPage'),
  },
  GreetingsPage: {
    title: 'Avalie o App',
    address: '/avalie-o-app/obrigado',
    link: false,
    load: () => import('./GreetingsPage'),
  },
}
