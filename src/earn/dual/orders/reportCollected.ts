import { $st } from '@/base/texts/translate';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { toastPosition } from '@/component/toast/toast';
import { reportEarnOutcome } from '@/earn/money/reportEarnOutcome';
import { errorCodeOf } from '@/network/request/errorCodeOf';

/** Verification level that the server requires for collecting the profit of trial money, by error code. */
const requiredLevels = new Map([
  ['40300931', 1],
  ['40300932', 2],
]);

/** Reports what was collected, and why the rest wasn't. */
export const reportCollected = (outcome: ChangeOutcome) => {
  const level = outcome.status === 'rejected' ? requiredLevels.get(errorCodeOf(outcome.error)) : undefined;
  const reportOutcome = () => reportEarnOutcome('Claim', $st('dual_collected'))(outcome);
  if (level)
    void import('./explainRequiredLevel').then(
      ({ explainRequiredLevel: explainLevel }) => explainLevel(level),
      // Shows the error itself if the module can't be loaded.
      reportOutcome,
    );
  else reportOutcome();
  // `done`: the number of investments whose payout was collected, although others failed.
  if (outcome.status !== 'accepted' && outcome.done)
    toastPosition($st('dual_collected_some', { count: outcome.done }), 'bottom', 4000);
};
