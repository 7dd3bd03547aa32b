import { TriangleAlert, UserRoundX } from 'lucide-react'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { Panel } from '#/core/components/Panel'
import { push } from '#/routes/stack'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import styles from './AccountDelete.module.css'

/** The first step of cancelling an account. It explains what the customer will lose. */
export const AccountDeletePage = () => (
  <RequireSignIn title="Cancelar Sua Conta" subject="sua privacidade">
    {() => (
      <main className="cards">
        <Panel>
          <UserRoundX size={64} aria-hidden className={styles.picture} />
          <h2>Isto cancelará sua conta permanentemente</h2>
          <p>Você está prestes a iniciar o processo de cancelamento da sua conta na Torvale.</p>
          <p>Por motivos de segurança, a solicitação para cancelar sua conta será avaliada pelo setor jurídico.</p>
          <p>
            Ao ser aprovada, suas informações pessoais serão excluídas da nossa base de dados, porém alguns dados não podem ser
            apagados por questões legais e regulatórias.
          </p>
          <p className={styles.warning}>
            <TriangleAlert size={20} aria-hidden />
            Atenção
          </p>
          <p>
            Ao cancelar sua conta, você perderá acesso aos seus <b>Kudora, Vales e todos os dados contidos nela.</b>
          </p>
          <ButtonOutilneWidget onClick={() => void push('AccountDeletePassPage')}>
            Solicitar cancelamento da conta
          </ButtonOutilneWidget>
        </Panel>
      </main>
    )}
  </RequireSignIn>
)
