import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from './EmptyComponent';
import { FullScreenLoading } from './LoadingView';

interface Props {
  isLoading: boolean;
  onRetry: () => unknown;
  /** What to say of a failure. */
  text?: string;
}

/** Stands in for a page without its data: it is on its way, or has failed and can be asked for again. */
export const PageToCome = ({ isLoading, onRetry, text }: Props) => {
  const st = useStr();
  if (isLoading) return <FullScreenLoading />;
  return (
    <EmptyComponent
      text={text ?? st('list_load_failed_empty')}
      buttonText={st('common_try_again')}
      onPress={() => void onRetry()}
      style={{ paddingTop: 96, paddingHorizontal: 16 }}
    />
  );
};
