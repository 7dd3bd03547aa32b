/*
 * Collects the data of a new account, for a person or a company, in one form. The component has no
 * state of its own: it reads the values from `controller.newAccount`, and each change goes back
 * through `setNewAccountFields` with just the changed field. Submitting calls
 * `createAccountAndSignIn` without arguments, since the controller already holds the data. If the
 * e-mail address is taken, a link leads to the sign-in with that address instead.
 */
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { CheckRow } from '#/core/components/CheckRow'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { Environment } from '#/core/settings'
import { getFieldMask, masks } from '#/core/utils/masks'
import { launchUrl } from '#/platform/launchUrl'
import {
  validateCnpjField,
  validateCorporateNameField,
  validateCpfField,
  validateEmailField,
  validateNameField,
  validatePhoneField,
} from '#/user/controllers/fieldValidators'
import styles from './CreateAccountStep.module.css'
import { NewPasswordFields } from './NewPasswordFields'
import { Step, type StepProps } from './Step'

/**
 * Each key is also the name of a flag in `consent`, and the order here is the order of the check
 * rows. A new channel therefore needs a flag of the same name.
 */
const channels = { email: 'E-mail', sms: 'SMS', push: 'Notificações', whatsapp: 'WhatsApp' }

export function CreateAccountStep({ controller }: StepProps) {
  // `consent` is an object within the account, so a check row sends a copy of all its flags with
  // one changed. Sending the changed flag alone could drop the others.
  const { typePerson, corporateName, name, document, email, phone, password, repeatedPassword, consent } = controller.newAccount
  // A company gets an extra field for its corporate name, and other labels, mask, keyboard and
  // validator for its document. Every value other than 'J' leads to the form for a person.
  const isCompany = typePerson === 'J'
  // Compares the address found taken with the current text, so the warning disappears once the
  // customer edits the address, and a late answer about an earlier address shows nothing. Spaces
  // around the text don't matter, but upper and lower case do. An empty field never counts as
  // taken.
  const isEmailTaken = !!email && controller.takenEmail === email.trim()

  // Runs when the customer leaves the e-mail field, not at every key press. It doesn't wait for
  // the request or read a result: what the form shows depends on `controller.takenEmail` alone.
  function warnIfValidEmailIsTaken() {
    // The validator returns an error message or nothing, so no message means a valid address.
    // Half-typed addresses are not looked up.
    const isEmailValid = !validateEmailField(email)
    if (isEmailValid) void controller.warnIfNewEmailIsTaken()
  }

  return (
    <Step title={isCompany ? 'Conte sobre a empresa' : 'Conte sobre você'} onSubmit={controller.createAccountAndSignIn}>
      {isCompany && (
        <DefaultTextFormFild
          label="Razão social"
          name="organization"
          autoComplete="organization"
          enterKeyHint="next"
          value={corporateName}
          onChange={corporateName => controller.setNewAccountFields({ corporateName })}
          validator={validateCorporateNameField}
        />
      )}
      <DefaultTextFormFild
        label={isCompany ? 'Nome Comprador' : 'Nome'}
        name="name"
        autoComplete="name"
        enterKeyHint="next"
        value={name}
        onChange={name => controller.setNewAccountFields({ name })}
        validator={validateNameField}
      />
      <DefaultTextFormFild
        label={isCompany ? 'CNPJ' : 'CPF'}
        name="document"
        autoComplete="off"
        // no numeric keyboard for a company, because its tax number (CNPJ) may contain letters
        inputMode={isCompany ? 'text' : 'numeric'}
        enterKeyHint="next"
        mask={getFieldMask(isCompany ? masks.cnpj : masks.cpf)}
        value={document}
        onChange={document => controller.setNewAccountFields({ document })}
        validator={isCompany ? validateCnpjField : validateCpfField}
      />
      <DefaultTextFormFild
        label="E-mail"
        name="email"
        // so that a password manager saves the password under this address
        autoComplete="username"
        inputMode="email"
        enterKeyHint="next"
        value={email}
        onChange={email => controller.setNewAccountFields({ email })}
        onBlur={warnIfValidEmailIsTaken}
        validator={validateEmailField}
        error={isEmailTaken ? 'Já existe este e-mail cadastrado.' : null}
      />
      {isEmailTaken && (
        <button type="button" className={styles.link} onClick={() => void controller.findAccountsAndOpenStep(email)}>
          Entrar com este e-mail
        </button>
      )}
      <DefaultTextFormFild
        label="Telefone"
        name="phone"
        autoComplete="tel-national"
        inputMode="tel"
        enterKeyHint="next"
        mask={getFieldMask(masks.phone)}
        value={phone}
        onChange={phone => controller.setNewAccountFields({ phone })}
        validator={validatePhoneField}
      />
      <NewPasswordFields
        label="Senha"
        password={password}
        repeatedPassword={repeatedPassword}
        onChange={typed => controller.setNewAccountFields(typed)}
      />

      <fieldset className={styles.channels}>
        <legend>Quero receber ofertas por (opcional)</legend>
        {Object.entries(channels).map(([channel, label]) => (
          <CheckRow
            key={channel}
            isChecked={consent[channel as keyof typeof channels]}
            onChange={isChecked => controller.setNewAccountFields({ consent: { ...consent, [channel]: isChecked } })}
          >
            {label}
          </CheckRow>
        ))}
      </fieldset>
      <CheckRow requirement="Aceite os termos para criar a conta.">
        Li e aceito os termos de uso e a política de privacidade
      </CheckRow>
      <button type="button" className={styles.link} onClick={() => launchUrl(Environment.privacyPolicyPage)}>
        Ler os termos e a política
      </button>
      <ButtonBackgroundColorWidget type="submit">Criar conta</ButtonBackgroundColorWidget>
    </Step>
  )
}
