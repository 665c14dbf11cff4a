import type { ReactNode } from 'react';
import { useLoadTimeout } from '@/component/hooks/useLoadTimeout';
import { InlineRetry } from './InlineRetry';
import { LoadingView } from './LoadingView';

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
  return <InlineRetry error={error} onRetry={retry} style={{ paddingVertical: 24 }} />;
};
