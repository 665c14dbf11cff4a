import { change } from '@/component/change/change';
import { type End, tellEnd } from '@/component/change/tellEnd';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { Data } from '@/trade_api/orders/fields';
import { given } from '@/trade_api/requests';
import type { OneClickPosition } from '../oneClick/OneClickPosition';
import { findOnce, followed, type Market, oneClickInWork } from '../oneClick/oneClickInWork';
import { OneClickAPI } from '../oneClick/OneClickAPI';
import { heldBy, isNotFullFilledOrder, isHistoryOrder } from '../oneClick/figures';
import { tradeError } from '../terms/tradeErrors';

/** Closes a part of a position: a quantity of the pair, without a sign. */
export const closePartOneClick = (
  order: OneClickPosition,
  quantity: Numeric,
  tell: (end: End<Data>) => void = tellEnd(),
  { slippage }: Market = {},
): Promise<End<Data>> =>
  change({
    thing: oneClickInWork(order.hm_order_id),
    what: 'lower',
    choice: { order, quantity: new SafeDecimal(quantity).toFixed() },
    sameBy: (chosen) => chosen.quantity,
    steps: async (chosen, { send }) => {
      const held = heldBy(chosen.order).abs();
      // A quantity of 0 would close everything.
      if (!new SafeDecimal(chosen.quantity).greaterThan(0)) throw tradeError('TRADE_NO_INVEST');
      if (held.lessThan(chosen.quantity)) throw tradeError('CLOSE_POSITION_MORE_THAN_CAN_BUY');
      const { hm_order_id: id } = chosen.order;
      const isLowered = (now: OneClickPosition) =>
        now.status !== 'open' || now.market_step === 'reduce_position' || heldBy(now).abs().lessThan(held);
      const part = { quantity: chosen.quantity, slippage };
      return send((once) => OneClickAPI.reduce(id, part, once), findOnce(id, isLowered));
    },
    tell: followed(tell),
  });

/** Closes a position, or calls off an opening that waits. */
export const closeOneClick = (
  order: OneClickPosition,
  tell: (end: End<Data>) => void = tellEnd(),
  { slippage }: Market = {},
): Promise<End<Data>> =>
  change({
    thing: oneClickInWork(order.hm_order_id),
    what: 'close',
    choice: order.hm_order_id,
    steps: (id, { send }) =>
      send(
        (once) =>
          OneClickAPI.close(
            id,
            // Of one that is still being opened, what has filled goes too.
            given({ slippage, close_position: isNotFullFilledOrder(order) || undefined }),
            once,
          ),
        findOnce(id, (now) => isHistoryOrder(now) || now.market_step === 'close'),
      ),
    tell: followed(tell),
  });
