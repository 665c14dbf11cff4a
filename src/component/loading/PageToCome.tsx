import { TryAgain } from './TryAgain';
import { FullScreenLoading } from './LoadingView';

interface Props {
  isLoading: boolean;
  onRetry: () => unknown;
  /** What has gone wrong, to tell why. */
  error?: unknown;
  /** What to say of a failure. */
  text?: string;
}

/** Stands in for a page without its data: it is on its way, or has failed and can be asked for again. */
export const PageToCome = ({ isLoading, onRetry, error, text }: Props) => {
  if (isLoading) return <FullScreenLoading />;
  return (
    <TryAgain text={text} error={error} onRetry={onRetry} style={{ paddingTop: 96, paddingHorizontal: 16 }} />
  );
};
