import { useState } from 'react'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { Panel } from '#/core/components/Panel'
import type { UserModel } from '#/core/models/UserModel'
import { getFieldMask, masks } from '#/core/utils/masks'
import { ChangeForm } from '#/user/components/myData/ChangeForm'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import { validateCpfField, validateNameField, validatePhoneField } from '#/user/controllers/fieldValidators'
import { changePersonalData } from '#/user/controllers/myData/accountChanges'

export const ChangeDataPage = () => (
  <RequireSignIn title="Alterar Dados Pessoais" subject="os dados da conta">
    {user => (
      <main className="cards">
        <Panel title="Dados pessoais">
          <Fields user={user} />
        </Panel>
      </main>
    )}
  </RequireSignIn>
)

function Fields({ user }: { user: UserModel }) {
  const { isPerson } = user
  // Undefined until the customer types. Typed text is sent even if it equals the old text on the page, which may be outdated: the
  // service may have saved an earlier change although its answer got lost.
  const [name, setName] = useState<string>()
  const [phone, setPhone] = useState<string>()
  const [document, setDocument] = useState<string>()
  // decided only once, so that the field for a missing CPF doesn't disappear from the open page as soon as the CPF is saved
  const [lacksDocument] = useState(isPerson && !user.document)

  return (
    <ChangeForm submitLabel="Salvar dados" onSubmit={() => changePersonalData(user, { name, phone, document })}>
      <DefaultTextFormFild
        label={isPerson ? 'Nome' : 'Nome Comprador'}
        name="name"
        autoComplete="name"
        autoFocus
        enterKeyHint="next"
        value={name ?? user.newName}
        onChange={setName}
        // accepts the saved name even if it is invalid, so that the customer can change only their phone number
        validator={text => (text && text === user.newName ? null : validateNameField(text))}
      />
      <DefaultTextFormFild
        label="Telefone"
        name="phone"
        autoComplete="tel-national"
        inputMode="tel"
        enterKeyHint={lacksDocument ? 'next' : 'done'}
        mask={getFieldMask(masks.phone)}
        value={phone ?? user.phonePersonalized}
        onChange={setPhone}
        validator={validatePhoneField}
      />
      {lacksDocument && (
        <DefaultTextFormFild
          label="Adicionar número do CPF"
          hint={masks.cpf}
          name="document"
          autoComplete="off"
          inputMode="numeric"
          enterKeyHint="done"
          mask={getFieldMask(masks.cpf)}
          value={document ?? ''}
          onChange={setDocument}
          validator={validateCpfField}
        />
      )}
    </ChangeForm>
  )
}
