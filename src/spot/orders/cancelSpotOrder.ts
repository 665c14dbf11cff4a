import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change, type ChangeTools } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import type { FollowUp } from '@/change/recovery/followUps';
import { orderGoneError } from '@/order/submit/orderGoneError';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { refreshSpotOrders, spotOrderLockKey } from './liveSpotOrders';
import { cancelCustomOrder, getSpotOrder } from './orderRequests';
import type { SpotOrder } from './SpotOrder';

/** Returns an order that has ended, or `undefined` while it is open. */
export const findEndedSpotOrder = ({ symbol, id }: Pick<SpotOrder, 'symbol' | 'id'>) =>
  getSpotOrder(symbol, id).pipe(map((order) => (order?.isRunning ? undefined : order)));

/** A step of a change that cancels an order. Returns undefined, or the ended order if the response was lost. */
export const sendCancelSpotOrder = (order: SpotOrder, { send }: ChangeTools, followUp?: FollowUp) =>
  send<SpotOrder | undefined>(
    () => cancelCustomOrder(order).pipe(map(() => undefined)),
    () => findEndedSpotOrder(order),
    { followUp },
  );

/** For ended orders: whether the cancellation took effect before the order was filled. False if an amount is unknown. */
const isPartlyUnfilled = ({ exchangeCustomOrder: details }: SpotOrder) =>
  details.filled_amount < details.amount;

export const cancelSpotOrder = async (order: SpotOrder) => {
  await change({
    lockKey: spotOrderLockKey(order.id),
    kind: 'spot.cancel',
    choice: order.id,
    precondition: noPrecondition('cancels what has not been filled by then'),
    steps: async (_, tools) => {
      const ended = await sendCancelSpotOrder(order, tools);
      // The order was filled before the cancellation, or its filled amount is unknown.
      if (ended && !isPartlyUnfilled(ended)) throw orderGoneError();
    },
    onOutcome: reportOrderOutcome($st('spot_order_cancelled')),
  });
  await refreshSpotOrders();
};
