import { Component, type ReactElement } from 'react';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton } from '@/component/button/VButton';

const FailedSection = ({ onRetry }: { onRetry: () => void }) => {
  const style = useStyle(styles);
  return <VButton text={useStr()('list_load_failed')} onPress={onRetry} style={style.retry} />;
};

interface Props {
  /** Makes the content anew for each try. */
  create: () => ReactElement;
}

/** A part of the page that is loaded by itself, and fails alone. */
export class HomeSection extends Component<Props, { content?: ReactElement }> {
  override state = { content: this.props.create() };

  static getDerivedStateFromError = () => ({ content: undefined });

  retry = () => this.setState({ content: this.props.create() });

  override render() {
    return this.state.content ?? <FailedSection onRetry={this.retry} />;
  }
}

const styles = createStyles(() => ({ retry: { marginHorizontal: 16 } }));
