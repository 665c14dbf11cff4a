import { ErrorManager } from '@/base/error/ErrorManager';
import { $st } from '@/base/texts/translate';
import { OutdatedError } from '@/change/checks';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { type NamedPair, reportTwoStepOutcome } from '@/order/submit/reportTwoStepOutcome';

const partialOutcomeText = (end: ChangeOutcome): string | undefined => {
  if (end.end === 'accepted') return undefined;
  // Only the closing order was sent. The second one is offered once the first is confirmed.
  if (!end.done) return end.end === 'unknown' ? $st('reverse_maybe_closed') : undefined;
  if (end.end === 'unknown') return $st('reverse_half_unknown');
  if (end.end === 'stopped') return $st('reverse_unconfirmed');
  if (end.error instanceof OutdatedError) return $st('reverse_half_price');
  return $st('reverse_half', { reason: ErrorManager.localizeError(end.error).message });
};

/** Reports the outcome of a reversal, including the case that the position was closed but no new one opened. */
export const tellReversed = (id: string, pair: NamedPair) =>
  reportTwoStepOutcome({
    pair,
    about: `half a reversal of ${id}`,
    textOf: partialOutcomeText,
    done: 'reverse_done',
  });
