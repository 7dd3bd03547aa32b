import { Component, type ReactNode } from 'react'

type Props = {
  children: ReactNode
  /** Draws what the customer sees if drawing the children throws an error. `retry` draws the children again. */
  fallback: (retry: () => void) => ReactNode
}

/** Reports an error in one page or dialog, and keeps the rest of the app on the screen. */
export class ErrorBoundary extends Component<Props> {
  override state = { hasFailed: false }

  static getDerivedStateFromError = () => ({ hasFailed: true })

  override componentDidCatch(error: unknown) {
    reportError(error)
  }

  override render() {
    return this.state.hasFailed ? this.props.fallback(() => this.setState({ hasFailed: false })) : this.props.children
  }
}
