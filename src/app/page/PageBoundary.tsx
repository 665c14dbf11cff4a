import { Component, type ReactNode } from 'react';
import { $st } from '@/base/texts/translate';
import { ProblemView } from '@/component/view/ProblemView';

interface Props {
  children: ReactNode;
  onRetry: () => void;
}

/** Keeps the trouble of one page to that page. */
export class PageBoundary extends Component<Props, { hasFailed: boolean }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError = () => ({ hasFailed: true });

  retry = () => {
    this.props.onRetry();
    this.setState({ hasFailed: false });
  };

  override render() {
    if (!this.state.hasFailed) return this.props.children;
    return (
      <ProblemView
        title={$st('page_failed_title')}
        text={$st('page_failed_text')}
        action={{ title: $st('common_try_again'), onPress: this.retry }}
      />
    );
  }
}
