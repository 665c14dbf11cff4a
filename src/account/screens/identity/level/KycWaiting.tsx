/*
 * Shows the loading view until the levels are known, and offers a retry through `askAgain`.
 */
import { useStr } from '@/base/texts/translate';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';

interface Props {
  /**
   * Ends the loading display, even if there is no `error` yet.
   */
  isLate: boolean;
  error?: unknown;
  askAgain: () => void;
}

/** Until the identity levels are known. */
export const KycWaiting = ({ isLate, error, askAgain }: Props) => (
  <PageLoadingOrError
    isLoading={!isLate}
    text={useStr()('kyc_level_not_loaded')}
    error={error}
    onRetry={askAgain}
  />
);
