import { Component, type ComponentType, type ReactNode } from 'react';
import { customReport } from '@/network/report/crashReport';

interface Props {
  /** Names the part in the report. */
  name: string;
  children: ReactNode;
  onFailure?: () => void;
  /** Before the content is drawn once more. */
  onRetry?: () => void;
  /** What is shown in place of the content; without it, nothing is. */
  Problem?: ComponentType<{ onRetry: () => void }>;
}

/** Keeps the trouble of a part of the app to that part. */
export class Boundary extends Component<Props, { hasFailed: boolean }> {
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
