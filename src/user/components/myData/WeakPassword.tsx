import { push } from '#/routes/stack'
import styles from './WeakPassword.module.css'

export const weakPasswordNotice = {
  title: 'Atenção!',
  text: 'A Torvale busca sempre aprimorar a proteção de seus dados pessoais e por isso identificamos que sua senha atual pode não ser segura. Recomendamos que altere a sua senha.',
}

/** Advises a customer to change their password. Shown if the service finds it weak (`weakPasswordBit`). */
export const WeakPassword = () => (
  <button type="button" className={styles.notice} onClick={() => void push('ChangePasswordPage')}>
    <b>{weakPasswordNotice.title}</b>
    <span>{weakPasswordNotice.text}</span>
    <span className={styles.link}>Alterar senha</span>
  </button>
)
