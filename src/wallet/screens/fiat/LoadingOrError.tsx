import { InlineRetry } from '@/component/loading/InlineRetry';
import { LoadingView } from '@/component/loading/LoadingView';

interface Props {
  error: unknown;
  onRetry: () => unknown;
  /** Height of the expected content, so that nothing moves when it appears. */
  height?: number;
}

/** Loading indicator, or a retry button after an error. */
export const LoadingOrError = ({ error, onRetry, height = 200 }: Props) => {
  if (!error) return <LoadingView size={32} style={{ height }} />;
  return (
    <InlineRetry
      showImage={false}
      error={error}
      onRetry={onRetry}
      style={{ minHeight: height, justifyContent: 'center' }}
    />
  );
};
