/*
 * Opens the login page at the choice of account type, skipping the entry step.
 */
import { LoginPage } from './LoginPage'

export const LoginAccountTypeSelection = () => <LoginPage firstStep="accountType" />
