/*
 * Catches what its children throw while rendering, logs it and draws the fallback in their place,
 * until a retry clears the fault and mounts them afresh.
 */
import { Component, type ErrorInfo, type ReactNode } from 'react';
import { ErrorFallback } from './ErrorFallback';

type BoundaryProps = { onBack?: () => void; children: ReactNode };

/** Keeps the fault of one page from taking the others along. */
export class ErrorBoundary extends Component<BoundaryProps, { error: unknown }> {
  state = { error: null };

  static getDerivedStateFromError(error: unknown) {
    // Null in the state means "no fault", so a thrown null or undefined is replaced by an Error;
    // otherwise render would draw the failing children again.
    return { error: error ?? new Error() };
  }

  componentDidCatch(error: unknown, { componentStack }: ErrorInfo) {
    console.error('[ErrorBoundary]', error instanceof Error ? error.message : error, componentStack);
  }

  reset = () => this.setState({ error: null });

  render() {
    const { error } = this.state;
    if (error === null) return this.props.children;
    return <ErrorFallback error={error} onBack={this.props.onBack} onRetry={this.reset} />;
  }
}
