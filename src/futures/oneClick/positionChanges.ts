import { firstValueFrom, map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/component/change/change';
import { type End, tellEnd } from '@/component/change/tellEnd';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Data } from '@/trade_api/orders/fields';
import { given } from '@/trade_api/requests';
import { tradeError } from '../terms/tradeErrors';
import { type SimpleFuturesOrder, transferOrderAPIToUI } from './oneClickOrder';
import { refreshActiveOrders } from './orderLists';
import { addPosition, precheckAddPosition, SimpleFuturesAPI, type SlippageChange } from './SimpleFuturesAPI';
import { movedInto, SimpleFuturesUtils } from './SimpleFuturesUtils';

/** Reads the positions anew, however a change of one has ended. */
export const followed =
  <Reply>(tell: (end: End<Reply>) => void) =>
  (end: End<Reply>) => {
    refreshActiveOrders();
    tell(end);
  };

/** What takes one change of a one-click position at a time. */
export const oneClickInWork = (id: string) => `oneClick/position/${id}`;

const readOrder = async (hm_order_id: string) =>
  transferOrderAPIToUI(await firstValueFrom(SimpleFuturesAPI.getOrder({ hm_order_id })));

/** The order as the server has it now, once something is true of it: for when an answer was lost. */
export const findOnce = (id: string, isDone: (order: SimpleFuturesOrder) => boolean) => () =>
  SimpleFuturesAPI.getOrder({ hm_order_id: id }).pipe(
    map((reply): Data | undefined => (isDone(transferOrderAPIToUI(reply)) ? reply : undefined)),
  );

/** How far from the price a step at the market may trade, as a part of that; any price will do without it. */
export interface Market {
  slippage?: string;
}

/** Puts more money into a position, at its leverage. */
export const raisePosition = (
  { hm_order_id, quote_invest: before }: SimpleFuturesOrder,
  quote_invest: string,
  tell: (end: End<Data>) => void = tellEnd(),
  { slippage }: Market = {},
): Promise<End<Data>> => {
  const isRaised = (order: SimpleFuturesOrder) =>
    new SafeDecimal(order.quote_invest).greaterThan(new SafeDecimal(before));
  return change({
    thing: oneClickInWork(hm_order_id),
    what: 'raise',
    choice: { hm_order_id, quote_invest, ...given({ slippage }) },
    steps: async (added, { send }) => {
      if (!new SafeDecimal(added.quote_invest).greaterThan(0)) throw tradeError('TRADE_NO_INVEST');
      await firstValueFrom(precheckAddPosition(added));
      return send((once) => addPosition(added, once), findOnce(hm_order_id, isRaised));
    },
    tell: followed(tell),
  });
};

/** Moves margin under a position, where it is liquidated later, or back out. */
export const moveMargin = (
  order: SimpleFuturesOrder,
  amount: string,
  isAdding: boolean,
  tell: (end: End<Data>) => void = tellEnd(),
): Promise<End<Data>> => {
  const { hm_order_id: id, quote: coin } = order;
  return change({
    thing: oneClickInWork(id),
    what: 'margin',
    choice: { amount, coin, direction: isAdding ? ('in' as const) : ('out' as const) },
    steps: (moved, { send }) =>
      send(
        (once) => SimpleFuturesAPI.moveMargin(id, moved, once),
        findOnce(id, (now) => !movedInto(now).equals(movedInto(order))),
      ),
    tell: followed(tell),
  });
};

/** Calls off an opening that waits. What has filled already is closed too, or goes on as a position. */
export const cancelOpening = (
  { hm_order_id }: SimpleFuturesOrder,
  withFilled = false,
  tell: (end: End<Data>) => void = tellEnd(),
): Promise<End<Data>> =>
  change({
    thing: oneClickInWork(hm_order_id),
    what: 'cancelOpening',
    choice: { hm_order_id, close_position: withFilled },
    steps: async ({ hm_order_id: id, close_position }, { send }) => {
      // Once all has filled, the same request would close the position.
      if (!withFilled && !SimpleFuturesUtils.isNotFullFilledOrder(await readOrder(id)))
        throw { code: 'ONE_CLICK_FILLED', message: $st('one_click_filled') };
      return send(
        (once) => SimpleFuturesAPI.close(id, { close_position }, once),
        findOnce(
          id,
          withFilled
            ? SimpleFuturesUtils.isHistoryOrder
            : (order) => !SimpleFuturesUtils.isNotFullFilledOrder(order),
        ),
      );
    },
    tell: followed(tell),
  });

/** Lets what is being traded at the market go further from the price, or less far. */
export const changeSlippage = (
  wanted: SlippageChange,
  tell: (end: End<Data>) => void = tellEnd(),
): Promise<End<Data>> =>
  change({
    thing: oneClickInWork(wanted.hm_order_id),
    what: 'slippage',
    choice: wanted,
    steps: (chosen, { send }) =>
      send(
        (once) => SimpleFuturesAPI.updateSlippage(chosen, once),
        findOnce(chosen.hm_order_id, ({ slippage }) =>
          new SafeDecimal(slippage).equals(new SafeDecimal(chosen.slippage)),
        ),
      ),
    tell: followed(tell),
  });
