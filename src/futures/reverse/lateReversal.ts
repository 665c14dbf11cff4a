import type { Observable } from 'rxjs';
import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';
import type { Numeric } from '@/network/number/SafeDecimal';
import type { CustomOrderSide } from '@/order/terms';

interface Opening {
  side: CustomOrderSide;
  amount: Numeric | undefined;
  coin: string;
}

/**
 * The answer to the order that closed a position was lost, and it was only seen once the reversal had ended: whether the other
 * one is still to be opened. Prices have moved on, and its user may have done without.
 */
export const askToOpen = ({ side, amount, coin }: Opening): Observable<boolean> => {
  const direction = $st(side === 'BUY' ? 'tag_position_long' : 'tag_position_short');
  return AlertOb({
    title: $st('reverse_open_title'),
    content: $st('reverse_open_text', { size: `${direction} ${$num(amount, { coin })}` }),
    okText: $st('reverse_open_yes'),
  });
};
