/*
 * Catches what the children throw while rendering, reports it through onError and draws the
 * fallback until a retry.
 */
import { Component, type ReactNode } from "react";

interface ErrorBoundaryProps {
  onError: (error: unknown) => void;
  /** Drawn after an error; `retry` draws the children again. */
  fallback?: (retry: () => void) => ReactNode;
  children: ReactNode;
}

export class ErrorBoundary extends Component<ErrorBoundaryProps> {
  static getDerivedStateFromError = () => ({ hasFailed: true });
  override state = { hasFailed: false };
  private readonly retry = () => this.setState({ hasFailed: false });
  override componentDidCatch(error: unknown) {
    this.props.onError(error);
  }
  override render() {
    // Without a fallback nothing is drawn. Children that throw again after a retry bring the
    // fallback back.
    return this.state.hasFailed ? this.props.fallback?.(this.retry) : this.props.children;
  }
}
