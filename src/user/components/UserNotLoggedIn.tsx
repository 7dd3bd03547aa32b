import { useEffect } from 'react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { TopBar } from '#/core/components/TopBar'
import { preloadWhenIdle, push } from '#/routes/stack'
import { SignInPicture } from './SignInPicture'
import styles from './UserNotLoggedIn.module.css'

type Props = {
  title: string
  /** What the page would show: "Para visualizar seus pedidos e ter ..." */
  subject: string
  /** False where the page has a bar of its own. */
  showTitle?: boolean
  /** Runs once the sign-in page has closed, whether or not someone signed in. */
  onLogin?: () => unknown
}

/** In place of a page that only a signed-in customer can use. */
export function UserNotLoggedIn({ title, subject, showTitle = true, onLogin }: Props) {
  useEffect(() => preloadWhenIdle('LoginPage'), [])

  async function signIn() {
    await push('LoginPage')
    await onLogin?.()
  }

  return (
    <>
      {showTitle && <TopBar title={title} />}
      <main className={styles.view}>
        <SignInPicture />
        <h2>Faça o login para acompanhar!</h2>
        <p>Para visualizar {subject.toLowerCase()} e ter uma experiência personalizada, faça o login em sua conta!</p>
        <ButtonBackgroundColorWidget onClick={signIn}>Entrar</ButtonBackgroundColorWidget>
      </main>
    </>
  )
}
