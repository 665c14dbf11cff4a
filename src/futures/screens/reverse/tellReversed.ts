import { ErrorManager } from '@/base/error/ErrorManager';
import { $st } from '@/base/texts/translate';
import type { End } from '@/change/tellEnd';
import { tellUntilRead } from '@/component/alert/tellUntilRead';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { tellOrder } from '@/order/submit/tellOrder';

const textOfHalf = (end: End): string | undefined => {
  if (end.end === 'accepted') return undefined;
  // Only the order that closes it has gone out. Once that is seen, the other one is offered.
  if (!end.done) return end.end === 'unknown' ? $st('reverse_maybe_closed') : undefined;
  if (end.end === 'unknown') return $st('reverse_half_unknown');
  if (end.end === 'stopped') return $st('reverse_unconfirmed');
  return $st('reverse_half', { reason: ErrorManager.localizeError(end.error).message });
};

/** A position can be closed, but not opened again on the other side: users must know. */
export const tellReversed =
  (id: string, pair: Pick<ExchangeSymbol, 'baseDisplay' | 'quoteDisplay'>) => (end: End) => {
    const content = textOfHalf(end);
    const title = `${pair.baseDisplay}/${pair.quoteDisplay}`;
    if (content) tellUntilRead({ title, content }, `half a reversal of ${id}`);
    else tellOrder($st('reverse_done'))(end);
  };
