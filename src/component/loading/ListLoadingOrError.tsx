import type { ReactNode } from 'react';
import { useLoadTimeout } from '@/component/hooks/useLoadTimeout';
import { LoadingView } from './LoadingView';
import { TryAgain } from './TryAgain';

interface Props {
  /** Error, if known. */
  error?: unknown;
  onRetry: () => void;
  /** Shown while loading instead of an indicator. */
  children?: ReactNode;
}

/** Replaces a list of account data while it loads. After a timeout it shows an error, while loading continues. */
export const ListLoadingOrError = ({ error, onRetry, children }: Props) => {
  const { isLate, restartTimeout } = useLoadTimeout();
  if (!isLate && !error) return children ?? <LoadingView size={24} style={{ paddingVertical: 48 }} />;
  const retry = () => {
    restartTimeout();
    onRetry();
  };
  return <TryAgain error={error} onRetry={retry} style={{ paddingVertical: 24 }} />;
};
