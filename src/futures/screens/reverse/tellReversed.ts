import { ErrorManager } from '@/base/error/ErrorManager';
import { $st } from '@/base/texts/translate';
import { OutdatedError } from '@/change/checks';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { type NamedPair, reportTwoStepOutcome } from '@/order/submit/reportTwoStepOutcome';

const textOfHalf = (end: ChangeOutcome): string | undefined => {
  if (end.end === 'accepted') return undefined;
  // Only the order that closes it has gone out. Once that is seen, the other one is offered.
  if (!end.done) return end.end === 'unknown' ? $st('reverse_maybe_closed') : undefined;
  if (end.end === 'unknown') return $st('reverse_half_unknown');
  if (end.end === 'stopped') return $st('reverse_unconfirmed');
  if (end.error instanceof OutdatedError) return $st('reverse_half_price');
  return $st('reverse_half', { reason: ErrorManager.localizeError(end.error).message });
};

/** A position can be closed, but not opened again on the other side: users must know. */
export const tellReversed = (id: string, pair: NamedPair) =>
  reportTwoStepOutcome({ pair, about: `half a reversal of ${id}`, textOf: textOfHalf, done: 'reverse_done' });
