import type { Observable } from 'rxjs';
import { localeData } from '@/base/texts/localeData';
import { $st } from '@/base/texts/translate';
import { ask } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { localNumber } from '@/network/number/localNumber';
import { type PricedOrder, PriceSheet } from './PriceSheet';

interface HeldOrder extends PricedOrder {
  pair: PricedOrder['pair'] & { baseDisplay: string };
  /** In the base coin. */
  amount?: string;
}

/** The user has confirmed an order, which may have taken long: whether it goes out is asked anew, at the price of now. */
export const askHeld = ({ amount, ...order }: HeldOrder): Observable<boolean> =>
  ask<boolean>(
    inSheet(),
    ({ answer, leave }) => (
      <PriceSheet
        {...order}
        title={$st('order_held_title')}
        text={$st('order_held_text')}
        amount={amount && `${localNumber(amount, localeData.read().locale)} ${order.pair.baseDisplay}`}
        onCancel={leave}
        onConfirm={answer(true)}
      />
    ),
    { ifLeft: false },
  );
