import { type ComponentType, useEffect, useEffectEvent } from 'react'
import { useUser } from '#/appConfig/useScope'
import { useController } from '#/core/ChangeNotifier'
import { StoreMark } from '#/core/components/icons/StoreMark'
import { LoadWidget } from '#/core/components/LoadWidget'
import { TopBar } from '#/core/components/TopBar'
import { showInfo } from '#/core/OurSnackbar'
import { usePageId } from '#/routes/PageStack'
import { closePage, replace, stack } from '#/routes/stack'
import { useBackHandler } from '#/routes/useBackHandler'
import { LoginSafeEnvironment } from '#/user/components/LoginSafeEnvironment'
import { AccessKeyStep } from '#/user/components/login/AccessKeyStep'
import { AccountsStep } from '#/user/components/login/AccountsStep'
import { AccountTypeStep } from '#/user/components/login/AccountTypeStep'
import { ChangePasswordOptionStep } from '#/user/components/login/ChangePasswordOptionStep'
import { ChangePasswordStep } from '#/user/components/login/ChangePasswordStep'
import { CreateAccountStep } from '#/user/components/login/CreateAccountStep'
import { EntryStep } from '#/user/components/login/EntryStep'
import { OptionsStep } from '#/user/components/login/OptionsStep'
import { PasswordStep } from '#/user/components/login/PasswordStep'
import type { StepProps } from '#/user/components/login/Step'
import { LoginController, type LoginStep } from '#/user/controllers/login/LoginController'
import { UserSqliteController } from '#/user/controllers/UserSqliteController'
import styles from './LoginPage.module.css'
import type { LoginPages } from './table'

const steps: Record<LoginStep, ComponentType<StepProps>> = {
  entry: EntryStep,
  accounts: AccountsStep,
  password: PasswordStep,
  options: OptionsStep,
  accessKey: AccessKeyStep,
  changePasswordOption: ChangePasswordOptionStep,
  changePassword: ChangePasswordStep,
  weakPassword: ChangePasswordStep,
  accountType: AccountTypeStep,
  createAccount: CreateAccountStep,
}

/** Closes after a sign-in, or if the customer gives up. `userController.user` tells which: without a sign-in, it is undefined. */
export function LoginPage({ firstStep = 'entry', next }: LoginPages['LoginPage'] & { firstStep?: LoginStep }) {
  const pageId = usePageId()
  const isPageOnTop = () => stack.top?.id === pageId
  const controller = useController(() => new LoginController(firstStep, leaveAfterSignIn))
  const { user, isLoading } = useUser()
  const { step } = controller
  const Step = steps[step]
  useBackHandler(controller.goBack)
  // This page may open while the customer's record is still loading. If they turn out to be signed in, close the page.
  const isFirstStep = step === 'entry' || step === 'accountType'
  const isAlreadySignedIn = !!user && isFirstStep
  const closeNow = useEffectEvent(closeOrOpenNextPage)
  useEffect(() => {
    if (isAlreadySignedIn) closeNow()
  }, [isAlreadySignedIn])

  // The sign-in is saved in a database on the phone, and the first access is slow, because it loads SQLite. If the phone has a
  // database already, reading the favourites loads SQLite now, while the customer is typing.
  useEffect(() => void new UserSqliteController().getFavoriteSqLite(), [])

  function leaveAfterSignIn() {
    // if another page covers this one, the customer wouldn't notice that they are signed in now
    if (!isPageOnTop()) showInfo('Você entrou na sua conta')
    closeOrOpenNextPage()
  }

  function closeOrOpenNextPage() {
    // `replace` closes the page on top. If the customer has opened another page meanwhile, keep that one and don't open `next`.
    if (next && isPageOnTop()) void replace(next)
    else closePage(pageId)
  }

  return (
    <>
      <TopBar title={controller.isNewCustomer ? 'Criar conta' : 'Entrar'} />
      <main data-is-wide className={styles.page}>
        {step === 'entry' && (
          <div className={styles.mark}>
            <StoreMark size={56} />
          </div>
        )}
        <div className={styles.sheet}>
          <Step key={step} controller={controller} />
          <LoginSafeEnvironment isSpaced />
        </div>
        {(controller.isBusy || isLoading) && (
          <div className={styles.busy}>
            <LoadWidget isVeil message="Aguarde..." />
          </div>
        )}
      </main>
    </>
  )
}
