import type { Observable } from 'rxjs';
import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { AlertOb } from '@/component/alert/AlertOb';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Numeric } from '@/network/number/SafeDecimal';
import type { CustomOrderSide } from '@/order/terms';

// Reversing a futures position turns a long one into a short one, or the other way round. It takes two orders: one closes the old
// position, then another one opens the new one. The second can fail, or be delayed until the app is started again.

/**
 * Shows the outcome of a reversal to the user. `finish`: opens the new position. Only passed if the old one was closed, but no new
 * one opened. `onRead`: to be called when the user has closed the notice about that.
 */
export type ReversalReport<Reply> = (
  outcome: ChangeOutcome<Reply>,
  finish?: () => void,
  onRead?: () => void,
) => void;

/** Title of messages about a reversal, such as "BTC/USDT · Reverse". */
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
