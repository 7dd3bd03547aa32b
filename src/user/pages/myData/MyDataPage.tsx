/*
 * Shows the personal data and the security settings of the signed-in customer, with links to the
 * pages that change them. The record is loaded again when the page opens and when the customer
 * comes back to it, and the cards show what `RequireSignIn` passes down.
 */
import { Pencil } from 'lucide-react'
import { useEffect } from 'react'
import { useUser } from '#/appConfig/useScope'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { Panel } from '#/core/components/Panel'
import type { UserModel } from '#/core/models/UserModel'
import { push } from '#/routes/stack'
import { useOnReturnToPage } from '#/routes/useOnReturnToPage'
import { CardInfoData } from '#/user/components/myData/CardInfoData'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import { loadCustomerRecord } from '#/user/controllers/customerLoaders'
import styles from './MyDataPage.module.css'

export function MyDataPage() {
  // While the account is loading, the title is already the one for customers, so that it doesn't
  // change when the record arrives.
  const { user, isLoading } = useUser()
  return (
    <RequireSignIn title={user || isLoading ? 'Dados cadastrais' : 'Dados da Conta'} subject="os dados da conta">
      {user => <MyData user={user} />}
    </RequireSignIn>
  )
}

function MyData({ user }: { user: UserModel }) {
  // load the record again, because it may have been changed on another phone, or by a request whose answer was lost
  useEffect(() => void loadCustomerRecord(), [])
  // The effect above runs only when this component is mounted. This covers the return from a form
  // to the page that is already open.
  useOnReturnToPage(loadCustomerRecord)
  return (
    <main className="cards">
      <CardMyData user={user} />
      <CardMyDataSafety user={user} />
    </main>
  )
}

function CardMyData({ user }: { user: UserModel }) {
  // The CPF has three cases: a known number is shown, a person without one gets a row that opens
  // the form, and a company without one gets no row. The capitals of the name are only for
  // display.
  const { newName, phonePersonalized, isPerson, documentPersonalized } = user
  const openDataForm = () => void push('ChangeDataPage')
  return (
    <Panel title="Dados pessoais" isPadded={false}>
      {newName && <CardInfoData title="Nome" value={newName.toUpperCase()} />}
      <CardInfoData title="Telefone" value={phonePersonalized} />
      {documentPersonalized && <CardInfoData title="CPF" value={documentPersonalized} />}
      {isPerson && !documentPersonalized && <CardInfoData title="CPF" value="Adicionar número do CPF" onClick={openDataForm} />}
      <div className={styles.foot}>
        <ButtonOutilneWidget onClick={openDataForm}>
          <Pencil size={18} aria-hidden />
          Alterar dados pessoais
        </ButtonOutilneWidget>
      </div>
    </Panel>
  )
}

/**
 * The asterisks are a fixed text and say nothing about the length of the password.
 */
const CardMyDataSafety = ({ user }: { user: UserModel }) => (
  <Panel title="Segurança" isPadded={false}>
    <CardInfoData title="Meus Logins" value="Logins detectados" onClick={() => void push('LoginDevicePage')} />
    <CardInfoData title="E-mail" value={user.email} onClick={() => void push('ChangeEmailPage')} />
    <CardInfoData title="Senha" value="*******" onClick={() => void push('ChangePasswordPage')} />
  </Panel>
)
