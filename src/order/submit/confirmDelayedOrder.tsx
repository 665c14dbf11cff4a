import type { Observable } from 'rxjs';
import { localeData } from '@/base/texts/localeData';
import { $st } from '@/base/texts/translate';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { localNumber } from '@/network/number/localNumber';
import { type PricedOrder, PriceSheet } from './PriceSheet';

interface DelayedOrder extends PricedOrder {
  pair: PricedOrder['pair'] & { baseDisplay: string };
  /** In the base coin. */
  amount?: string;
  /** Reason for the delay. By default, the user has just verified the order. */
  text?: string;
}

/** Asks whether to send an order after a delay, in which its price may have become outdated. Shows the current price. */
export const confirmDelayedOrder = ({
  amount,
  text = $st('order_held_text'),
  ...order
}: DelayedOrder): Observable<boolean> =>
  showQuestion<boolean>(
    presentInSheet(),
    ({ answerWith, close }) => (
      <PriceSheet
        {...order}
        title={$st('order_held_title')}
        text={text}
        amount={amount && `${localNumber(amount, localeData.read().locale)} ${order.pair.baseDisplay}`}
        // Not "Buy now": limit and trigger orders may wait for their price.
        confirmText={$st('trade_enter')}
        onCancel={close}
        onConfirm={answerWith(true)}
      />
    ),
    { answerIfClosed: false },
  );
