import { $st } from '@/base/texts/translate';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { withoutTopUp } from '@/change/withoutTopUp';
import type { SuccessMessage } from '@/component/banner/showSuccessBanner';
import type { MarginDirection } from '@/futures/margin/transferFuturesMargin';

/** Reports the outcome of a margin transfer. */
export const reportMarginOutcome =
  (direction: MarginDirection, recordLink: SuccessMessage['next']) =>
  (outcome: ChangeOutcome): void => {
    // The position needs the margin that the user removes.
    const result = direction === 'out' ? withoutTopUp(outcome, $st('margin_refused_out')) : outcome;
    reportOutcome($st('margin_done'), recordLink)(result);
  };
