import { Component, type ComponentType, type ReactNode } from 'react';
import { customReport } from '@/network/report/crashReport';
import { PageProblem } from './PageProblem';

interface Props {
  children: ReactNode;
  onRetry: () => void;
  /** What is shown in place of the content. */
  Problem?: ComponentType<{ onRetry: () => void }>;
}

/** Keeps the trouble of what it holds, mostly one page, to itself. */
export class PageBoundary extends Component<Props, { hasFailed: boolean }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError = () => ({ hasFailed: true });

  override componentDidCatch(err: unknown) {
    customReport({ err, name: 'page' });
  }

  retry = () => {
    this.props.onRetry();
    this.setState({ hasFailed: false });
  };

  override render() {
    const { children, Problem = PageProblem } = this.props;
    return this.state.hasFailed ? <Problem onRetry={this.retry} /> : children;
  }
}
