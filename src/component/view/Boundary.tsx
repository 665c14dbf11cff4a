import { Component, type ComponentType, type ReactNode } from 'react';
import { customReport } from '@/network/report/crashReport';

interface Props {
  /** Names the part in the report. */
  name: string;
  children: ReactNode;
  onRetry: () => void;
  /** What is shown in place of the content. */
  Problem: ComponentType<{ onRetry: () => void }>;
}

/** Keeps the trouble of a part of the app to that part. */
export class Boundary extends Component<Props, { hasFailed: boolean }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError = () => ({ hasFailed: true });

  override componentDidCatch(err: unknown) {
    customReport({ err, name: this.props.name });
  }

  retry = () => {
    this.props.onRetry();
    this.setState({ hasFailed: false });
  };

  override render() {
    const { children, Problem } = this.props;
    return this.state.hasFailed ? <Problem onRetry={this.retry} /> : children;
  }
}
