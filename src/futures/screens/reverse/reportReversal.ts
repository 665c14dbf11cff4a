import { ErrorManager } from '@/base/error/ErrorManager';
import { $st } from '@/base/texts/translate';
import { OutdatedError } from '@/change/checks';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { type NamedPair, reportTwoStepOutcome } from '@/order/submit/reportTwoStepOutcome';

/** Text for a half-done reversal. Undefined if the position was reversed or stayed as it was: these have common messages. */
const partialOutcomeText = (outcome: ChangeOutcome): string | undefined => {
  // `done` counts accepted requests. From 1, the position is closed.
  if (outcome.status === 'accepted' || outcome.status === 'unknown' || !outcome.done) return undefined;
  if (outcome.status === 'stopped') return $st('reverse_unconfirmed');
  // The price has moved too far between the two steps, or the second order was accepted, too, but ended without a trade.
  if (outcome.error instanceof OutdatedError || outcome.done > 1) return $st('reverse_half_price');
  return $st('reverse_half', { reason: ErrorManager.localizeError(outcome.error).message });
};

/**
 * Reports the outcome of a reversal, including the case that the position was closed but no new one opened. `id`: id of the
 * position, whose newer notice replaces an older one.
 */
export const reportReversal = (id: string, pair: NamedPair) =>
  reportTwoStepOutcome({
    pair,
    about: `half a reversal of ${id}`,
    textOf: partialOutcomeText,
    done: 'reverse_done',
  });
