import { Send } from 'lucide-react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { EmptyPage } from '#/core/components/EmptyPage'
import { TopBar } from '#/core/components/TopBar'
import { replaceAll } from '#/routes/stack'
import styles from './AccountDelete.module.css'

/** Tells the customer that their request was sent. They stay signed in, because the store still has to decide. */
export const AccountDeleteConfirmPage = () => (
  <>
    <TopBar title="Cancelar Sua Conta" />
    <main className={styles.sent}>
      <EmptyPage
        icon={<Send size={64} />}
        title="Solicitação enviada"
        text="A solicitação para cancelar sua conta foi enviada com sucesso!"
      >
        <ButtonBackgroundColorWidget onClick={() => void replaceAll('HomePage')}>Voltar para a home</ButtonBackgroundColorWidget>
      </EmptyPage>
    </main>
  </>
)
