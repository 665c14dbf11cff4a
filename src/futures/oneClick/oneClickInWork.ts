import { firstValueFrom, map } from 'rxjs';
import type { End } from '@/component/change/tellEnd';
import type { Data } from '@/trade_api/orders/fields';
import { type OneClickPosition, transferOrderAPIToUI } from './OneClickPosition';
import { refreshActiveOrders } from './orderLists';
import { OneClickAPI } from './OneClickAPI';

/** Reads the positions anew, however a change of one has ended. */
export const followed =
  <Reply>(tell: (end: End<Reply>) => void) =>
  (end: End<Reply>) => {
    refreshActiveOrders();
    tell(end);
  };

/** What takes one change of a one-click position at a time. */
export const oneClickInWork = (id: string) => `oneClick/position/${id}`;

/** The order as the server has it now. */
export const readOneClick = async (hm_order_id: string): Promise<OneClickPosition> =>
  transferOrderAPIToUI(await firstValueFrom(OneClickAPI.getOrder({ hm_order_id })));

/** The same, once something is true of it: for when an answer was lost. */
export const findOnce = (id: string, isDone: (order: OneClickPosition) => boolean) => () =>
  OneClickAPI.getOrder({ hm_order_id: id }).pipe(
    map((reply): Data | undefined => (isDone(transferOrderAPIToUI(reply)) ? reply : undefined)),
  );

/** How far from the price a step at the market may trade, as a part of that; any price will do without it. */
export interface Market {
  slippage?: string;
}
