import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change, type Tools } from '@/component/change/change';
import { tellEnd } from '@/component/change/tellEnd';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { hosts } from '@/trade_api/requests';
import { refreshAccountDetail } from '../../account/futuresAccount';
import { type CustomFuturesOrder, getHistoryOrders, refreshCustomOrders } from '../../exit/customOrders';

type Named = Pick<CustomFuturesOrder, 'id' | 'symbol'>;

/** What takes one change of an order at a time. */
export const orderInWork = (id: string) => `futures/openOrder/${id}`;

export const findEnded = ({ id, symbol }: Named) =>
  getHistoryOrders({ symbol, limit: 50 }).pipe(map(({ rows }) => rows.find((order) => order.id === id)));

/** A step of a change that takes an order back. */
export const sendCancelOrder = async (order: Named, { send }: Tools) => {
  await send<unknown>(
    () =>
      Network.delete$({
        url: `${hosts().futureApiHostV2}/order/${encodeURIComponent(order.id)}`,
        authType: AuthType.Trader,
        signature: true,
        once: true,
      }),
    () => findEnded(order),
  );
  refreshCustomOrders();
  refreshAccountDetail();
};

export const cancelOrder = ({ id, symbol }: Named) =>
  change<Named, void>({
    thing: orderInWork(id),
    what: 'cancel',
    choice: { id, symbol },
    steps: sendCancelOrder,
    tell: tellEnd($st('cancel_order_by_single_success')),
  });
