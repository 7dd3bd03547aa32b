/*
 * Fills the outlet for guests with an invitation that has three ways out: back to the previous
 * page, on to the choice of an account type, or on to the sign-in page. It holds no state and
 * loads no offers; each button just calls the page stack.
 */
import { Crown, X } from 'lucide-react'
import { useEffect } from 'react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { IconButton } from '#/core/components/IconButton'
import { goBack, preloadPagesWhenIdle, push } from '#/routes/stack'
import styles from './MembersOnly.module.css'

/** Asks guests to register or sign in. They see this instead of the offers of the outlet. */
export function MembersOnly() {
  // The empty list makes this run when the view appears, not each time it is drawn. React takes
  // what the arrow function returns as the effect's cleanup.
  useEffect(() => preloadPagesWhenIdle('LoginPage'), [])
  return (
    <main className={styles.view}>
      <section className={styles.card}>
        <div className={styles.close}>
          <IconButton label="Fechar" onClick={goBack}>
            <X size={24} />
          </IconButton>
        </div>
        <Crown size={72} aria-hidden />
        <h2>
          Este é um conteúdo <b>exclusivo</b> para membros!
        </h2>
        <p>Cadastre-se para se tornar um membro e ganhe acesso imediato</p>
        <ButtonBackgroundColorWidget onClick={() => push('LoginAccountTypeSelection')}>
          CADASTRAR AGORA
        </ButtonBackgroundColorWidget>
        <button type="button" className={styles.signIn} onClick={() => push('LoginPage')}>
          Já possui uma conta? <u>Faça Login</u>
        </button>
      </section>
    </main>
  )
}
