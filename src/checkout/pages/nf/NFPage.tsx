/*
 * Collects the personal data that go on the invoice of an order. Behind the sign-in check, the
 * form builds an `NfController` from the page's id, the customer and where they came from. Typing
 * flows through `setFields` into the controller's `formData`, which the fields show again, and
 * each field brings its own validator. Submitting calls `continueNF`, and a veil covers the page
 * while `isSaving` is true.
 */
import {
  NfController,
  validateCpfField,
  validateNameField,
  validatePhoneField,
  validateStateRegistration,
} from '#/checkout/controllers/nf/NfController'
import { useController } from '#/core/ChangeNotifier'
import { CheckRow } from '#/core/components/CheckRow'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { Form } from '#/core/components/Form'
import { LoadWidget } from '#/core/components/LoadWidget'
import { Panel } from '#/core/components/Panel'
import type { UserModel } from '#/core/models/UserModel'
import { getFieldMask, masks } from '#/core/utils/masks'
import { usePageId } from '#/routes/PageStack'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import styles from './NFPage.module.css'

type Props = { fromSummary: boolean }

/**
 * The form is a component of its own because its controller needs a `UserModel` when it is built,
 * and hooks can't be called conditionally. So they first run when there is a user.
 */
export const NFPage = ({ fromSummary }: Props) => (
  <RequireSignIn title="Dados Nota Fiscal" subject="os dados da sua nota fiscal">
    {user => <InvoiceData user={user} fromSummary={fromSummary} />}
  </RequireSignIn>
)

function InvoiceData({ user, fromSummary }: Props & { user: UserModel }) {
  const page = usePageId()
  // Handlers pass `setFields` just what has changed, so it has to keep the other fields. The check
  // box sends two fields at once: toggling it also empties `stateRegistration`, because that field
  // is hidden while the box is clear, and an old number would stay in the form unseen.
  const { formData, setFields, isSaving, continueNF } = useController(() => new NfController(page, user, fromSummary))
  // The name takes the focus unless the customer comes from the summary.
  return (
    <>
      <main className="cards">
        <h2 className={styles.heading}>Preencha os dados para sua NF-e</h2>
        <Panel title="Dados pessoais">
          <Form submitLabel="Continuar" onSubmit={continueNF}>
            <DefaultTextFormFild
              label="Nome"
              value={formData.name}
              onChange={name => setFields({ name })}
              validator={validateNameField}
              autoComplete="name"
              enterKeyHint="next"
              autoFocus={!fromSummary}
            />
            <DefaultTextFormFild
              label="CPF"
              value={formData.cpf}
              onChange={cpf => setFields({ cpf })}
              validator={validateCpfField}
              mask={getFieldMask(masks.cpf)}
              inputMode="numeric"
              autoComplete="off"
              enterKeyHint="next"
            />
            <DefaultTextFormFild
              label="Telefone"
              value={formData.phone}
              onChange={phone => setFields({ phone })}
              validator={validatePhoneField}
              mask={getFieldMask(masks.phone)}
              inputMode="tel"
              autoComplete="tel-national"
              enterKeyHint="done"
            />
            <CheckRow
              isChecked={formData.isRuralProducer}
              onChange={isRuralProducer => setFields({ isRuralProducer, stateRegistration: '' })}
            >
              Sou produtor rural
            </CheckRow>
            {formData.isRuralProducer && (
              <DefaultTextFormFild
                label="Inscrição Estadual"
                value={formData.stateRegistration}
                onChange={stateRegistration => setFields({ stateRegistration })}
                validator={validateStateRegistration}
                maxLength={15}
                inputMode="numeric"
                autoComplete="off"
                enterKeyHint="done"
              />
            )}
          </Form>
        </Panel>
      </main>
      {isSaving && <LoadWidget isVeil message="Aguarde..." />}
    </>
  )
}
