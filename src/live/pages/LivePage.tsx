/*
 * Shows one live sale, chosen by the `id` in the address. `LivePageController` loads the sale and
 * is handed to the widgets and the chat, so they all work on the same state. `AsyncContent` passes
 * on the loaded sale, and an empty result becomes the page that says the live has ended. The top
 * bar and the menu stand outside it, so they don't depend on the loading.
 */
import { Share2, VideoOff } from 'lucide-react'
import { Data } from '#/appConfig/Data'
import { useUser } from '#/appConfig/useScope'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { EmptyPage } from '#/core/components/EmptyPage'
import { TopBar } from '#/core/components/TopBar'
import { VideoPlayer } from '#/core/components/VideoPlayer'
import { ChatBar } from '#/live/components/ChatBar'
import styles from '#/live/components/live.module.css'
import { WidgetShowProducts } from '#/live/components/WidgetShowProducts'
import { WidgetShowQuestions } from '#/live/components/WidgetShowQuestions'
import { LivePageController } from '#/live/controllers/LivePageController'
import { shareOrCopy } from '#/platform/share'
import { Menu } from '#/routes/Menu'

/** A live sale: the video, the offers or a question, and the chat with the host. */
export function LivePage({ id }: { id: string }) {
  // The controller is passed as a function, so that drawing the page again doesn't itself
  // construct another one.
  const controller = useController(() => new LivePageController(id))
  const { user } = useUser()
  // A question replaces the offers only while somebody is signed in. A guest keeps seeing the
  // offers even if there is a current question, but still gets the chat if `hasChat` is set.
  const { currentQuestion } = controller
  return (
    <>
      <TopBar title="AO VIVO" />
      <main className={styles.page}>
        <AsyncContent loader={controller}>
          {live =>
            live ? (
              <>
                <button type="button" className={styles.share} onClick={() => void shareOrCopy(Data.appConfig.urlStoreApp)}>
                  <Share2 size={20} aria-hidden />
                  Compartilhe esta live
                </button>
                {live.video && <VideoPlayer address={live.video} title={live.title || 'Ao vivo'} />}
                {user && currentQuestion ? (
                  <WidgetShowQuestions controller={controller} question={currentQuestion} user={user} />
                ) : (
                  <WidgetShowProducts controller={controller} />
                )}
                {live.hasChat && <ChatBar controller={controller} user={user} />}
              </>
            ) : (
              <EmptyPage icon={<VideoOff size={64} />} title="Esta live já terminou" />
            )
          }
        </AsyncContent>
      </main>
      <Menu />
    </>
  )
}
