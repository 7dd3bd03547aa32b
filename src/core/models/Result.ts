/** What a service was asked for, or why it can't be had. */
export type Result<T> = { value: T; failure?: undefined } | { value?: undefined; failure: Failure }

export interface Failure {
  /** The phone has no network, the service says no, or it is in trouble. */
  reason: 'offline' | 'refused' | 'failing'
  /** What a service that refuses says to the customer. */
  message?: string
}

/** Why, for the customer to read: `failing`, unless their phone has no network, or the service has said more. */
export const describeFailure = ({ reason, message }: Failure, failing: string) =>
  reason === 'offline' ? 'Sem conexão com internet' : message || failing
