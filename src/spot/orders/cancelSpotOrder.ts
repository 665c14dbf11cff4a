import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { reliesOnNothing } from '@/change/basis';
import { change, type Tools } from '@/change/change';
import type { FollowUp } from '@/change/recovery/followUps';
import { cancelCustomOrder, getSpotOrder } from '@/order/spot/orderRequests';
import type { SpotOrder } from '@/order/spot/SpotOrder';
import { orderGoneError } from '@/order/submit/orderGoneError';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { refreshSpotOrders, spotOrderLockKey } from './liveSpotOrders';

/** Returns an order that has ended, or `undefined` while it is open. */
export const findEndedSpotOrder = ({ symbol, id }: Pick<SpotOrder, 'symbol' | 'id'>) =>
  getSpotOrder(symbol, id).pipe(map((now) => (now?.isRunning ? undefined : now)));

/** A step of a change that cancels an order. Returns the ended order if the response was lost. */
export const sendCancelSpotOrder = (order: SpotOrder, { send }: Tools, followUp?: FollowUp) =>
  send<SpotOrder | undefined>(
    () => cancelCustomOrder(order).pipe(map(() => undefined)),
    () => findEndedSpotOrder(order),
    { followUp },
  );

const isPartlyUnfilled = ({ exchangeCustomOrder: inner }: SpotOrder) => inner.filled_amount < inner.amount;

export const cancelSpotOrder = async (order: SpotOrder) => {
  await change({
    lockKey: spotOrderLockKey(order.id),
    what: 'spot.cancel',
    choice: order.id,
    basis: reliesOnNothing('cancels what has not been filled by then'),
    steps: async (_, tools) => {
      const ended = await sendCancelSpotOrder(order, tools);
      // The order was filled before the cancellation, or its filled amount is unknown.
      if (ended && !isPartlyUnfilled(ended)) throw orderGoneError();
    },
    tell: reportOrderOutcome($st('spot_order_cancelled')),
  });
  await refreshSpotOrders();
};
