import { LoginPage } from './LoginPage'

/** The sign-in page, opened at the first step for new customers. */
export const LoginAccountTypeSelection = () => <LoginPage firstStep="accountType" />
