import { useEffect } from 'react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { preloadPagesWhenIdle, push } from '#/routes/stack'
import { SignInPicture } from './SignInPicture'
import styles from './UserNotLoggedIn.module.css'

/** Invites a guest to sign in, so that they can see the `subject`, such as "seus pedidos". Pages use it through `RequireSignIn`. */
export function UserNotLoggedIn({ subject }: { subject: string }) {
  useEffect(() => preloadPagesWhenIdle('LoginPage'), [])
  return (
    <main className={styles.view}>
      <SignInPicture />
      <h2>Faça o login para acompanhar!</h2>
      <p>Para visualizar {subject.toLowerCase()} e ter uma experiência personalizada, faça o login em sua conta!</p>
      <ButtonBackgroundColorWidget onClick={() => push('LoginPage')}>Entrar</ButtonBackgroundColorWidget>
    </main>
  )
}
