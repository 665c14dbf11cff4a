import { ErrorManager } from '@/base/error/ErrorManager';
import { $st } from '@/base/texts/translate';
import { OutdatedError } from '@/change/checks';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { type NamedPair, reportTwoStepOutcome } from '@/order/submit/reportTwoStepOutcome';

/** Text for a half-done reversal. Undefined if the position was reversed or stayed as it was: these have common messages. */
const partialOutcomeText = (outcome: ChangeOutcome): string | undefined => {
  if (outcome.status === 'accepted' || outcome.status === 'unknown') return undefined;
  // The first request closes the position, the second one opens the new one. `done` is the number of accepted requests.
  const isPositionClosed = outcome.done > 0;
  if (!isPositionClosed) return undefined;
  if (outcome.status === 'stopped') return $st('reverse_unconfirmed');
  const hasPriceMoved = outcome.error instanceof OutdatedError;
  // The second request was accepted as well, but its order was found to have ended without a trade.
  const hasOrderEndedUnfilled = outcome.done > 1;
  if (hasPriceMoved || hasOrderEndedUnfilled) return $st('reverse_half_price');
  return $st('reverse_half', { reason: ErrorManager.localizeError(outcome.error).message });
};

/**
 * Reports the outcome of a reversal, which closes a position and opens one in the opposite direction, including the case that the
 * position was closed but no new one opened. `id`: id of the position, whose newer notice replaces an older one.
 */
export const reportReversal = (id: string, pair: NamedPair) =>
  reportTwoStepOutcome({
    pair,
    noticeId: `half a reversal of ${id}`,
    textOf: partialOutcomeText,
    successTextId: 'reverse_done',
  });
