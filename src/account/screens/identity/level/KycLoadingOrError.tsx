import { useStr } from '@/base/texts/translate';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';

interface Props {
  /** The request has failed, or takes too long. */
  isLate: boolean;
  error?: unknown;
  askAgain: () => void;
}

/** Shown while the verification level is loading, or after an error. */
export const KycLoadingOrError = ({ isLate, error, askAgain }: Props) => (
  <PageLoadingOrError
    isLoading={!isLate}
    text={useStr()('kyc_level_not_loaded')}
    error={error}
    onRetry={askAgain}
  />
);
