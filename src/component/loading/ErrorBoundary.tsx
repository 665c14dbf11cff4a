import { Component, type ComponentType, type ReactNode } from 'react';
import { customReport } from '@/network/report/crashReport';

interface Props {
  /** Name in error reports. */
  name: string;
  children: ReactNode;
  /** Called after an error. */
  onFailure?: () => void;
  /** Called before the content is mounted again. */
  onRetry?: () => void;
  /** Replaces the content after an error. By default, nothing is shown. */
  Problem?: ComponentType<{ onRetry: () => void }>;
}

/** Keeps rendering errors within a part of the app. */
export class ErrorBoundary extends Component<Props, { hasFailed: boolean }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError = () => ({ hasFailed: true });

  override componentDidCatch(err: unknown) {
    customReport({ err, name: this.props.name });
    this.props.onFailure?.();
  }

  retry = () => {
    this.props.onRetry?.();
    this.setState({ hasFailed: false });
  };

  override render() {
    const { children, Problem } = this.props;
    if (!this.state.hasFailed) return children;
    return Problem && <Problem onRetry={this.retry} />;
  }
}
