export type Result<T> = ({ value: T; failure?: undefined } | { value?: undefined; failure: Failure }) & {
  /** True if the `value` is empty because the answer was a 404. A gateway may also send that while the service is down. */
  isNotFound?: boolean
}

export interface Failure {
  /** `offline`: the phone has no network. `refused`: the service says no. `failing`: the service doesn't work. */
  reason: 'offline' | 'refused' | 'failing'
  /** What the service tells the customer if it refuses. */
  message?: string
}

/**
 * Returns a text for the customer about why something could not be loaded. It is `failureText`, unless the phone is offline or
 * the service has given its own reason.
 */
export const describeFailure = ({ reason, message }: Failure, failureText: string) =>
  reason === 'offline' ? 'Sem conexão com internet' : message || failureText
