/*
 * Shows the form for a new or a saved company and leaves its state and saving to
 * `NewCompanyController`. The fields of the address come from `AddressFields`; the others read
 * `extraFields` and write each change back through `setExtraFields`. An error can come from two
 * sides: a `validator` that checks the text here, and `getRefusal`, which the controller answers
 * for each field by name. `PlaceForm` gets the same controller, surrounds the fields and offers
 * the way to the list of saved companies.
 */
import { TriangleAlert } from 'lucide-react'
import { useController } from '#/core/ChangeNotifier'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { DropdownButtonFormField } from '#/core/components/DropdownButtonFormField'
import { validateEmail, validateIE } from '#/core/functions/validators'
import type { UserModel } from '#/core/models/UserModel'
import { getFieldMask, masks } from '#/core/utils/masks'
import { usePageId, usePageTitle } from '#/routes/PageStack'
import { replace } from '#/routes/stack'
import { AddressFields } from '#/user/components/address/AddressFields'
import { PlaceForm } from '#/user/components/address/PlaceForm'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import {
  contributorTypes,
  missingContributorTypeText,
  NewCompanyController,
} from '#/user/controllers/company/NewCompanyController'
import { validateCnpjField, validateCorporateNameField } from '#/user/controllers/fieldValidators'
import styles from './NewCompanyPage.module.css'
import type { CompanyPages } from './table'

type Params = CompanyPages['NewCompanyPage']

/** The form for a company that the customer buys for: a new one or, with `isEdit`, a saved one. */
export function NewCompanyPage(params: Params) {
  const title = params.isEdit ? 'Editar Empresa' : 'Nova Empresa'
  usePageTitle(title)
  return (
    <RequireSignIn title={title} subject="suas empresas">
      {user => <CompanyForm user={user} {...params} />}
    </RequireSignIn>
  )
}

/**
 * Changing the contributor type also empties the state registration, so that a number typed for
 * the earlier type isn't kept. A corporate name equal to the saved one passes without
 * `validateCorporateNameField`, so a company can be edited without having to change a name that
 * this check would refuse. The SUFRAMA field is optional: its check limits only the trimmed
 * length, so 9 characters pass and 10 don't.
 */
function CompanyForm({ user, isEdit, companyId, isDeliveryFlow, isFirstCompany, fromCompanyList }: Params & { user: UserModel }) {
  const page = usePageId()
  // `companyId` counts only together with `isEdit`; without it the controller gets undefined and
  // the form is for a new company. The flags reach the controller under shorter names, such as
  // `isFirst` for `isFirstCompany`.
  const controller = useController(
    () =>
      new NewCompanyController(
        page,
        user.idClient,
        { isDeliveryFlow, isFirst: isFirstCompany, isFromList: fromCompanyList, isEdit },
        isEdit ? companyId : undefined,
      ),
  )
  const { extraFields, setExtraFields, getRefusal, typed } = controller
  // Used only outside the delivery flow. Within it, the button reads "Continuar" for a new and for
  // a saved company alike.
  const saveLabel = isEdit ? 'Atualizar empresa' : 'Salvar nova empresa'
  return (
    <PlaceForm
      controller={controller}
      title="Preencha os dados para sua NF-e"
      submitLabel={isDeliveryFlow ? 'Continuar' : saveLabel}
      savedPlaces={{
        label: 'Escolher uma empresa cadastrada',
        count: user.companies.filter(({ isInactive }) => !isInactive).length, // the list has only these
        // The list takes the place of the form instead of being put on top of it, so that going
        // back from the list doesn't lead to the abandoned form.
        open: () => replace('CompanyPage', { isSelection: true }),
      }}
    >
      <DefaultTextFormFild
        label="CNPJ *"
        name="cnpj"
        // no numeric keyboard, because a company's tax number (CNPJ) may contain letters
        inputMode="text"
        autoComplete="off"
        autoFocus={!isEdit}
        enterKeyHint="next"
        mask={getFieldMask(masks.cnpj)}
        value={extraFields.cnpj}
        onChange={cnpj => setExtraFields({ cnpj })}
        validator={validateCnpjField}
        error={getRefusal('cnpj')}
      />
      <DefaultTextFormFild
        label="Razão Social *"
        name="corporateName"
        autoComplete="organization"
        enterKeyHint="next"
        value={extraFields.corporateName}
        onChange={corporateName => setExtraFields({ corporateName })}
        validator={text => (text && text === controller.savedCorporateName ? null : validateCorporateNameField(text))}
        error={getRefusal('corporateName')}
      />
      <AddressFields controller={controller} />
      <DefaultTextFormFild
        label="E-mail para nota fiscal *"
        name="invoiceEmail"
        inputMode="email"
        autoComplete="email"
        enterKeyHint="next"
        value={extraFields.invoiceEmail}
        onChange={invoiceEmail => setExtraFields({ invoiceEmail })}
        validator={getEmailError}
        error={getRefusal('invoiceEmail')}
      />
      <DropdownButtonFormField
        label="Tipo de Contribuinte *"
        hint="Tipo de Contribuinte *"
        items={contributorTypes}
        value={extraFields.contributorType}
        onChange={contributorType => setExtraFields({ contributorType, stateRegistration: '' })}
        error={extraFields.contributorType ? getRefusal('contributorType') : missingContributorTypeText}
      />
      {controller.hasStateRegistration && (
        <DefaultTextFormFild
          label="Inscrição estadual *"
          name="stateRegistration"
          inputMode="numeric"
          autoComplete="off"
          enterKeyHint="next"
          mask={getFieldMask(masks.stateRegistration)}
          value={extraFields.stateRegistration}
          onChange={stateRegistration => setExtraFields({ stateRegistration })}
          validator={text => {
            // An empty field is reported first. After that the check needs the state, because the
            // rules for this number differ from state to state. As long as the address has none,
            // the customer is asked for the postal code (CEP) instead of reading that the number
            // is wrong.
            if (!text) return 'Preencha esse campo!'
            return typed.state ? validateIE(typed.state, text) : 'Informe um cep'
          }}
          error={getRefusal('stateRegistration')}
        />
      )}
      <DefaultTextFormFild
        label="Inscrição a SUFRAMA"
        name="suframaRegistration"
        inputMode="numeric"
        autoComplete="off"
        enterKeyHint="done"
        value={extraFields.suframaRegistration}
        onChange={suframaRegistration => setExtraFields({ suframaRegistration })}
        validator={text => (text.trim().length > 9 ? 'Máximo 9 caracteres!' : null)}
        error={getRefusal('suframaRegistration')}
      />
      <Notice />
    </PlaceForm>
  )
}

const Notice = () => (
  <aside className={styles.notice}>
    <h3>
      <TriangleAlert size={20} aria-hidden />
      ATENÇÃO
    </h3>
    <p>
      • Por ser uma empresa, <b>seu endereço de envio e faturamento devem ser o mesmo. </b>Validaremos os dados junto à SEFAZ
    </p>
    <p>
      • Para empresas do tipo <b>“Microempreendedor Individual (MEI)” </b>o campo <b>"Tipo de Contribuinte" </b>deverá ser
      escolhido a opção <b>“Não Contribuinte”</b>
    </p>
  </aside>
)

/**
 * Checks the trimmed text, so spaces around an address are no error and a text of spaces alone
 * counts as empty. A valid address gives undefined, meaning no error. The text in the form isn't
 * changed by this.
 */
function getEmailError(text: string) {
  if (!text.trim()) return 'Preencha esse campo!'
  if (!validateEmail(text.trim())) return 'Informe um e-mail inválido.' // the store's own wording
}
