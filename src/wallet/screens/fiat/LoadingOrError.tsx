import { LoadingView } from '@/component/loading/LoadingView';
import { TryAgain } from '@/component/loading/TryAgain';

interface Props {
  error: unknown;
  onRetry: () => unknown;
  /** Of what is to come. */
  height?: number;
}

/** Stands in the place of an answer: it is on its way, or has failed and can be asked for again. */
export const LoadingOrError = ({ error, onRetry, height = 200 }: Props) => {
  if (!error) return <LoadingView size={32} style={{ height }} />;
  return (
    <TryAgain
      showImage={false}
      error={error}
      onRetry={onRetry}
      style={{ minHeight: height, justifyContent: 'center' }}
    />
  );
};
