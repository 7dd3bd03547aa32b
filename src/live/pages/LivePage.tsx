import { Share2, VideoOff } from 'lucide-react'
import { Data } from '#/appConfig/Data'
import { useUser } from '#/appConfig/useScope'
import { useController } from '#/core/ChangeNotifier'
import { EmptyPage } from '#/core/components/EmptyPage'
import { Film } from '#/core/components/Film'
import { NetworkGate } from '#/core/components/NetworkGate'
import { TopBar } from '#/core/components/TopBar'
import { ChatBar } from '#/live/components/ChatBar'
import styles from '#/live/components/live.module.css'
import { WidgetShowProducts } from '#/live/components/WidgetShowProducts'
import { WidgetShowQuestions } from '#/live/components/WidgetShowQuestions'
import { LivePageController } from '#/live/controllers/LivePageController'
import { share } from '#/platform/share'
import { Menu } from '#/routes/Menu'

/** A live sale: its video, what it offers now, and a word to its host. */
export function LivePage({ id }: { id: string }) {
  const controller = useController(() => new LivePageController(id))
  const { user } = useUser()
  const { question } = controller
  return (
    <>
      <TopBar title="AO VIVO" />
      <main className={styles.page}>
        <NetworkGate of={controller}>
          {live =>
            live ? (
              <>
                <button type="button" className={styles.share} onClick={() => void share(Data.appConfig.urlStoreApp)}>
                  <Share2 size={20} aria-hidden />
                  Compartilhe esta live
                </button>
                {live.video && <Film address={live.video} title={live.title || 'Ao vivo'} />}
                {user && question ? (
                  <WidgetShowQuestions controller={controller} question={question} user={user} />
                ) : (
                  <WidgetShowProducts controller={controller} />
                )}
                {live.hasChat && <ChatBar controller={controller} user={user} />}
              </>
            ) : (
              <EmptyPage icon={<VideoOff size={64} />} title="Esta live já terminou" />
            )
          }
        </NetworkGate>
      </main>
      <Menu />
    </>
  )
}
