import type { Observable } from 'rxjs';
import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { AlertOb } from '@/component/alert/AlertOb';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Numeric } from '@/network/number/SafeDecimal';
import type { CustomOrderSide } from '@/order/terms';

/** Reports a reversal. `finish` opens the new position, if only the old one was closed. Call `onRead` once the user has read that. */
export type ReversalReport<Reply> = (
  outcome: ChangeOutcome<Reply>,
  finish?: () => void,
  onRead?: () => void,
) => void;

/** Names a reversal in messages about it. */
export const reversalNameOf = (pair?: Pick<ExchangeSymbol, 'baseDisplay' | 'quoteDisplay'>): string =>
  [pair && `${pair.baseDisplay}/${pair.quoteDisplay}`, $st('reverse_yes')].filter(Boolean).join(' · ');

interface Opening {
  side: CustomOrderSide;
  /** Size of the new position in `coin`, which can be the base or the quote coin. */
  amount: Numeric | undefined;
  coin: string;
}

/**
 * Asks whether to open the opposite position, if a reversal has closed the old one, but ended before it opened the new one.
 * Prices may have changed since, and the user may not want it any more.
 */
export const confirmLateOpening = ({ side, amount, coin }: Opening): Observable<boolean> => {
  const direction = $st(side === 'BUY' ? 'tag_position_long' : 'tag_position_short');
  return AlertOb({
    title: $st('reverse_open_title'),
    content: $st('reverse_open_text', { size: `${direction} ${$num(amount, { coin })}` }),
    okText: $st('reverse_open_yes'),
  });
};
