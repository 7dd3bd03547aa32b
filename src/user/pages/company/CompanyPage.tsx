/*
 * Lists a customer's companies in one of two ways: as cards to manage or, with `isSelection`, as
 * choices for an order. The companies come from the signed-in user, while one `CompanyController`
 * is shared by the list and its cards to carry out changes. On a managed card, the switch asks for
 * confirmation before a deactivation, waits for the controller and then reports the result. Adding
 * and editing both lead to `NewCompanyPage`, whose parameters tell it where the customer came
 * from.
 */
import { Building2 } from 'lucide-react'
import { useController } from '#/core/ChangeNotifier'
import { CustomSwitch } from '#/core/components/CustomSwitch'
import { Panel } from '#/core/components/Panel'
import type { CompanyModel } from '#/core/models/CompanyModel'
import type { UserModel } from '#/core/models/UserModel'
import { openDialog } from '#/routes/dialogs'
import { usePageId } from '#/routes/PageStack'
import { closePage, push } from '#/routes/stack'
import { formatStreetAndNumber } from '#/user/components/address/AddressLines'
import { CardHeader, DestinationChoice, DestinationList, EditLink } from '#/user/components/address/DestinationList'
import { MainBadge } from '#/user/components/address/MainBadge'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import { CompanyController } from '#/user/controllers/company/CompanyController'
import { prepareCustomerNotice } from '#/user/controllers/prepareCustomerNotice'
import styles from './CompanyPage.module.css'
import type { CompanyPages } from './table'

type Params = CompanyPages['CompanyPage']

/** Lists the companies that a customer buys for. With `isSelection`, the customer chooses one for an order. */
export const CompanyPage = (params: Params) => (
  <RequireSignIn title="Minhas Empresas" subject="suas empresas">
    {user => <Companies user={user} {...params} />}
  </RequireSignIn>
)

function Companies({ user, isSelection = false, fromHome = false }: Params & { user: UserModel }) {
  const page = usePageId()
  const controller = useController(() => new CompanyController())
  const { companies, mainCompany } = user
  // Carries this page's id, so that the list and the cards can close the page without knowing
  // which one it is.
  const close = () => closePage(page)
  // Computed over all companies, since the switch on one card depends on the state of the others.
  const isOneInactive = companies.some(({ isInactive }) => isInactive)
  return (
    <DestinationList
      controller={controller}
      isSelection={isSelection}
      fromHome={fromHome}
      title="Empresas cadastradas"
      addLabel="Adicionar uma nova empresa"
      onAdd={() => push('NewCompanyPage', isSelection ? { isDeliveryFlow: true, fromCompanyList: true } : {})}
      confirmLabel="Confirmar empresa"
      hasMain={!!mainCompany}
      empty={{
        icon: <Building2 size={64} />,
        title: 'Nenhuma empresa cadastrada',
        addLabel: 'Adicionar empresa',
        onAdd: () => push('NewCompanyPage', { isFirstCompany: true }),
      }}
      close={close}
    >
      {companies.map(company => {
        const { idClient, isInactive } = company
        if (!isSelection) {
          return <CardCompany key={idClient} company={company} controller={controller} isOneInactive={isOneInactive} />
        }
        // An inactive company can't be chosen for an order, so it is left out here, while the list
        // for managing keeps it so that it can be activated again.
        return isInactive ? null : <CardSelectCompany key={idClient} company={company} controller={controller} close={close} />
      })}
    </DestinationList>
  )
}

const activationTexts = { success: 'Empresa ativada com sucesso', failure: 'Falha ao ativar empresa' }
const deactivationTexts = { success: 'Empresa inativada com sucesso', failure: 'Falha ao inativar empresa' }

type CardProps = { company: CompanyModel; controller: CompanyController }

/**
 * An inactive company keeps its switch usable, but can't be edited or made the main one until it
 * is active again. Suppose A is inactive and B active: A's switch works, because `!isInactive` is
 * false there, and B's is disabled. Once A is active, `isOneInactive` is false and both switches
 * work.
 */
function CardCompany({ company, controller, isOneInactive }: CardProps & { isOneInactive: boolean }) {
  const { idClient, isMain, isInactive, corporateName } = company
  const { isChanging } = controller

  const confirmDeactivation = () =>
    openDialog('AppAlertDialog', {
      title: 'Tem certeza que deseja remover inativar a empresa?',
      text: corporateName,
      confirmLabel: 'Inativar',
    })

  // The result tells the switch whether the change holds. Activating goes straight to the
  // controller; deactivating first waits for the dialog, and a refusal returns false before
  // anything is sent or any notice is shown. A failed change also returns false, after the error
  // notice.
  async function activateOrDeactivate(willBeActive: boolean) {
    if (!willBeActive) {
      const isSure = await confirmDeactivation()
      if (!isSure) return false // moves the switch back
    }
    const texts = willBeActive ? activationTexts : deactivationTexts
    const notice = prepareCustomerNotice() // shows nothing if another customer signs in before the change is saved
    // The controller takes the reverse of the switch: turning it on sends `isInactive: false`. The
    // `!!` reduces the answer to the boolean that the switch gets back.
    const isDone = !!(await controller.activeInactiveCompany(idClient, { isInactive: !willBeActive }))
    if (isDone) notice.showInfo(texts.success)
    else notice.showError(texts.failure)
    return isDone
  }

  return (
    <Panel>
      <CardHeader>
        <MainBadge
          type="Empresa"
          isMain={isMain}
          onChoose={() => controller.makePlaceMain(idClient)}
          disabled={isInactive || isChanging}
        />
        {/* only one company can be inactive at a time */}
        <CustomSwitch
          label={`${corporateName} ativa`}
          value={!isInactive}
          onChange={activateOrDeactivate}
          disabled={!isInactive && isOneInactive}
        />
      </CardHeader>
      <InfoCompany company={company} />
      <EditLink
        label="Editar Empresa"
        disabled={isInactive}
        onClick={() => push('NewCompanyPage', { isEdit: true, companyId: idClient })}
      />
    </Panel>
  )
}

/**
 * A card for choosing, without a switch. Its badge appears on the main company alone and has no
 * `onChoose`, so the main company can't be changed from here. The edit link passes
 * `isDeliveryFlow` and `fromCompanyList`, which the link on a managed card doesn't.
 */
function CardSelectCompany({ company, controller, close }: CardProps & { close: () => void }) {
  const { idClient, isMain } = company
  return (
    <DestinationChoice controller={controller} code={idClient} isMain={isMain} close={close}>
      {isMain && <MainBadge type="Empresa" isMain />}
      <InfoCompany company={company} />
      <EditLink
        label="Editar Empresa"
        onClick={() => push('NewCompanyPage', { isDeliveryFlow: true, isEdit: true, companyId: idClient, fromCompanyList: true })}
      />
    </DestinationChoice>
  )
}

const InfoCompany = ({ company: { corporateName, cnpjMasked, address, isInactive } }: { company: CompanyModel }) => (
  <div className={styles.info} data-is-inactive={isInactive}>
    <b>{corporateName.toUpperCase()}</b>
    <span>CNPJ: {cnpjMasked}</span>
    <span>{formatStreetAndNumber(address)}</span>
    {address.complement && <span>Compl. : {address.complement}</span>}
    <span>
      {address.city}/{address.state}
    </span>
  </div>
)
