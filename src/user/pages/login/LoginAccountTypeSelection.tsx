import { LoginPage } from './LoginPage'

/** The sign-in page, opened at the choice between a person's and a company's new account. */
export const LoginAccountTypeSelection = () => <LoginPage firstStep="accountType" />
