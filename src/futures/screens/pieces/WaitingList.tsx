import { usePatience } from '@/component/hooks/usePatience';
import { TryAgain } from '@/component/loading/TryAgain';
import { LoadingView } from '@/component/loading/LoadingView';

interface Props {
  /** What has gone wrong, where that is told. */
  error?: unknown;
  onRetry: () => void;
}

/** Stands in for a list that follows the account, until it is known. One that is late is told as failed, and still asked for. */
export const WaitingList = ({ error, onRetry }: Props) => {
  const { isLate, waitOnceMore } = usePatience();
  if (!isLate && !error) return <LoadingView size={24} style={{ paddingVertical: 48 }} />;
  const retry = () => {
    waitOnceMore();
    onRetry();
  };
  return <TryAgain error={error} onRetry={retry} style={{ paddingVertical: 24 }} />;
};
