import { LoginPage } from './LoginPage'

/** The sign-in flow from its first question to new customers on. */
export const LoginAccountTypeSelection = () => <LoginPage firstStep="accountType" />
