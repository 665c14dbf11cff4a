import type { ReactNode } from 'react';
import { useLoadTimeout } from '@/component/hooks/useLoadTimeout';
import { LoadingView } from './LoadingView';
import { TryAgain } from './TryAgain';

interface Props {
  /** What has gone wrong, where that is told. */
  error?: unknown;
  onRetry: () => void;
  /** Shown meanwhile, in place of a small ring. */
  children?: ReactNode;
}

/** Stands in for a list that follows the account, until it is known. One that is late is told as failed, and still asked for. */
export const ListLoadingOrError = ({ error, onRetry, children }: Props) => {
  const { isLate, restartTimeout } = useLoadTimeout();
  if (!isLate && !error) return children ?? <LoadingView size={24} style={{ paddingVertical: 48 }} />;
  const retry = () => {
    restartTimeout();
    onRetry();
  };
  return <TryAgain error={error} onRetry={retry} style={{ paddingVertical: 24 }} />;
};
