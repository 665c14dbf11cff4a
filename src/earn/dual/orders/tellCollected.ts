import { $st } from '@/base/texts/translate';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { toastPosition } from '@/component/toast/toast';
import { reportEarnOutcome } from '@/earn/money/reportEarnOutcome';
import { codeOf } from '@/network/request/codeOf';

/** Up to which level users must have proved who they are before an activity's money is settled, by the refusal. */
const levels = new Map([
  ['40300931', 1],
  ['40300932', 2],
]);

/** Tells what has been paid, and what stands in the way of the rest. */
export const tellCollected = (end: ChangeOutcome) => {
  const level = end.end === 'refused' ? levels.get(codeOf(end.error)) : undefined;
  const tellIt = () => reportEarnOutcome('Claim', $st('dual_collected'))(end);
  if (level) void import('./tellLevel').then(({ tellLevel }) => tellLevel(level), tellIt);
  else tellIt();
  if (end.end !== 'accepted' && end.done)
    toastPosition($st('dual_collected_some', { count: end.done }), 'bottom', 4000);
};
