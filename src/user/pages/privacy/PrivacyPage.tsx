/*
 * Shows a signed-in customer a way to the privacy policy, switches for marketing consents and a
 * button that leads to account deletion. RequireSignIn hands the user down, and only the
 * customer's id goes on to the preferences card. That card's controller serves both as the loader
 * of the consents and as the place where changes are saved. Only this card waits for the load, so
 * the policy and the deletion button can be used before it ends.
 */
import { ArrowRight, ShieldCheck } from 'lucide-react'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { CustomSwitch } from '#/core/components/CustomSwitch'
import { Panel } from '#/core/components/Panel'
import { Skeleton } from '#/core/components/Skeleton'
import { Environment } from '#/core/settings'
import { launchUrl } from '#/platform/launchUrl'
import { push } from '#/routes/stack'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import { type Consent, PrivacyController } from '#/user/controllers/privacy/PrivacyController'
import styles from './PrivacyPage.module.css'

export const PrivacyPage = () => (
  <RequireSignIn title="Minha Privacidade" subject="sua privacidade">
    {user => (
      <main className="cards">
        <CardViewPrivacyPolicy />
        <CardMarketingPreferences customer={user.idClient} />
        <ButtonOutilneWidget onClick={() => void push('AccountDeletePage')}>Cancelar conta</ButtonOutilneWidget>
      </main>
    )}
  </RequireSignIn>
)

const CardViewPrivacyPolicy = () => (
  <Panel isPadded={false}>
    <button type="button" className={styles.policy} onClick={() => launchUrl(Environment.privacyPolicyPage)}>
      <ShieldCheck size={48} aria-hidden />
      <b>Confira nossa política de privacidade</b>
      <span>
        Ver política de privacidade <ArrowRight size={16} aria-hidden />
      </span>
    </button>
  </Panel>
)

/**
 * Each name is both the key that is read from the loaded privacy data and the argument of
 * setConsent. The order here is the order on the screen.
 */
const consents: { name: Consent; label: string; text: string }[] = [
  { name: 'sms', label: 'SMS', text: 'São mensagens enviadas diretamente ao seu celular cadastrado' },
  { name: 'email', label: 'E-mails', text: 'São mensagens/publicidades enviadas diretamente ao seu email cadastrado' },
  { name: 'push', label: 'Push Notification', text: 'São notificações enviadas diretamente do seu aplicativo.' },
]

function CardMarketingPreferences({ customer }: { customer: number }) {
  const controller = useController(() => new PrivacyController(customer))
  // One isSaving serves the whole list: while it is true, all three switches are disabled, not
  // just the one that was touched. setConsent is called without its controller, so it must not
  // rely on the caller for its `this`.
  const { isSaving, setConsent } = controller
  return (
    <AsyncContent loader={controller} skeleton={<Skeleton height={527} />}>
      {privacy => (
        <Panel title="Preferências de marketing">
          <p>
            Escolha se quer receber comunicações de nossas ofertas e novidades dos nossos serviços/produtos. E se não quiser mais
            receber esse tipo de informação, lembra que a gente ainda vai te enviar notificações sobre suas compras de produtos e
            serviços no site da <b className={styles.store}>{getStoreDomain()}</b>
          </p>
          <ul className={styles.consents}>
            {consents.map(({ name, label, text }) => (
              <li key={name}>
                <label>
                  <CustomSwitch
                    label={label}
                    value={privacy[name]}
                    disabled={isSaving}
                    onChange={async isWanted => (await setConsent(name, isWanted)) ?? false}
                  />
                  <b>{label}</b>
                  <small>{text}</small>
                </label>
              </li>
            ))}
          </ul>
        </Panel>
      )}
    </AsyncContent>
  )
}

/**
 * Reduces the configured address to a bare host name for the text above: protocol, port and path
 * are dropped.
 */
function getStoreDomain() {
  const { storeWebAddress } = Environment
  // new URL throws on text that isn't an absolute URL, and that would break the rendering of the
  // whole card. The sentence then just lacks the name.
  if (!URL.canParse(storeWebAddress)) return ''
  const { hostname } = new URL(storeWebAddress)
  return hostname.replace(/^www\./, '')
}
