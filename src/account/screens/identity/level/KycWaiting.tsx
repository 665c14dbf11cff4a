import { useStr } from '@/base/texts/translate';
import { PageToCome } from '@/component/loading/PageToCome';

/** Until the identity levels are known. */
export const KycWaiting = ({ isLate, askAgain }: { isLate: boolean; askAgain: () => void }) => (
  <PageToCome isLoading={!isLate} text={useStr()('kyc_level_not_loaded')} onRetry={askAgain} />
);
