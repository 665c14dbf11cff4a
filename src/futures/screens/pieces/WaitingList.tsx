import { usePatience } from '@/component/hooks/usePatience';
import { TryAgain } from '@/component/loading/TryAgain';
import { LoadingView } from '@/component/loading/LoadingView';

/** Stands in for a list that follows the account, until it is known. One that is late is told as failed, and still asked for. */
export const WaitingList = ({ onRetry }: { onRetry: () => void }) => {
  const { isLate, waitOnceMore } = usePatience();
  if (!isLate) return <LoadingView size={24} style={{ paddingVertical: 48 }} />;
  const retry = () => {
    waitOnceMore();
    onRetry();
  };
  return <TryAgain onRetry={retry} style={{ paddingVertical: 24 }} />;
};
