import type { ReactNode } from 'react';
import { InlineRetry } from './InlineRetry';
import { FullScreenLoading } from './LoadingView';

interface LoadingState {
  isLoading: boolean;
  onRetry: () => unknown;
  /** Its reason is shown below the error text. */
  error?: unknown;
}

/** State of `useQuery`. */
export interface QueryStatus {
  isLoading: boolean;
  error: unknown;
  refetch: () => unknown;
}

interface DisplayProps {
  /** Error text, if the default doesn't fit. */
  text?: string;
  /** Shown while loading. */
  skeleton?: ReactNode;
}

type Props = DisplayProps & (LoadingState | { query: QueryStatus });

const stateOfQuery = ({ isLoading, error, refetch }: QueryStatus): LoadingState => ({
  isLoading,
  error,
  onRetry: refetch,
});

/**
 * Replaces a page without data. Shows an error with a retry button whenever it isn't loading, so callers render it only while the
 * data is missing.
 */
export const PageLoadingOrError = ({ text, skeleton, ...props }: Props) => {
  const { isLoading, error, onRetry } = 'query' in props ? stateOfQuery(props.query) : props;
  if (isLoading) return skeleton ?? <FullScreenLoading />;
  return (
    <InlineRetry
      text={text}
      error={error}
      onRetry={onRetry}
      style={{ paddingTop: 96, paddingHorizontal: 16 }}
    />
  );
};
