import { $st } from '@/base/texts/translate';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import type { SuccessMessage } from '@/component/banner/showSuccessBanner';
import { toast } from '@/component/toast/toast';
import type { MarginDirection } from '@/futures/margin/transferFuturesMargin';
import { errorCodeOf } from '@/network/request/errorCodeOf';

/** Reports the outcome of a margin transfer. If the position needs its margin, no deposit is offered, as it wouldn't help. */
export const reportMarginOutcome =
  (direction: MarginDirection, recordLink: SuccessMessage['next']) =>
  (outcome: ChangeOutcome): void => {
    // Code -2010: the account has too little to add, or the position needs the margin that the user removes.
    const isMarginInUse =
      direction === 'out' && outcome.status === 'rejected' && errorCodeOf(outcome.error) === '-2010';
    if (isMarginInUse) toast($st('margin_refused_out'), 4000);
    else reportOutcome($st('margin_done'), recordLink)(outcome);
  };
