import { Component, type ReactNode } from 'react'

type Props = {
  children: ReactNode
  /** Stands in for children that can't be drawn; `retry` draws them anew. */
  fallback: (retry: () => void) => ReactNode
}

/** Keeps an error to the page or dialog that it happened in. */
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
