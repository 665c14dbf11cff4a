import type { ReactNode } from 'react';
import { FullScreenLoading } from './LoadingView';
import { TryAgain } from './TryAgain';

interface Told {
  isLoading: boolean;
  onRetry: () => unknown;
  /** What has gone wrong, to tell why. */
  error?: unknown;
}

/** What `useQuery` gives. */
export interface AskedQuestion {
  isLoading: boolean;
  error: unknown;
  refetch: () => unknown;
}

interface Looks {
  /** What to say of a failure. */
  text?: string;
  /** Stands in the layout of what is to come. */
  skeleton?: ReactNode;
}

type Props = Looks & (Told | { question: AskedQuestion });

const toldBy = ({ isLoading, error, refetch }: AskedQuestion): Told => ({
  isLoading,
  error,
  onRetry: refetch,
});

/** Stands in for a page without its data: it is on its way, or has failed and can be asked for again. */
export const PageLoadingOrError = ({ text, skeleton, ...props }: Props) => {
  const { isLoading, error, onRetry } = 'question' in props ? toldBy(props.question) : props;
  if (isLoading) return skeleton ?? <FullScreenLoading />;
  return (
    <TryAgain text={text} error={error} onRetry={onRetry} style={{ paddingTop: 96, paddingHorizontal: 16 }} />
  );
};
