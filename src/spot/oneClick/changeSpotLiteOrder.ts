import { map, type Observable } from 'rxjs';
import { DataReportTool } from '@/base/report/DataReportTool';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { expectUnchanged, noPrecondition } from '@/change/precondition';
import { reportOutcome } from '@/change/reportOutcome';
import { type Data, toOptionalId } from '@/network/answer/fields';
import { DATA_REPORT_CHANNEL } from '@/network/report/channels';
import { cancelPending } from '@/order/submit/cancelPending';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { SpotLiteApi } from './SpotLiteApi';
import {
  isFilledSpotLite,
  readSpotLiteOrder,
  refreshSpotLiteOrders,
  type SpotLiteOrder,
  toOrder,
} from './spotLiteOrders';

// "Spot lite" is the servers' name for one-click orders: the user only enters an amount, and the server buys or sells at the market
// price. The slippage limit is how far the price may move against the user until then.

/** Only one change of an open order runs at a time. */
export const spotLiteOrderLockKey = (id: string) => `spot/oneClick/${id}`;

const findOrder = (list: Observable<{ rows: Data[] }>, id: string) =>
  list.pipe(map(({ rows }) => rows.find(({ hm_order_id }) => toOptionalId(hm_order_id) === id)));

const slippageOf = (order: SpotLiteOrder) => readSpotLiteOrder(order).slippage;

/**
 * Changes the slippage limit of an open order, a fraction such as "0.005"; "0" removes it. The other two are only for analytics:
 * `speed` is the limit that the user entered last, even if it is turned off, and `aiSlippage` the recommended one.
 */
export const editSlippage = async (
  order: SpotLiteOrder,
  { slippage, speed, aiSlippage }: { slippage: string; speed: string; aiSlippage?: string },
) => {
  const { hm_order_id } = order;
  const outcome = await change({
    lockKey: spotLiteOrderLockKey(hm_order_id),
    kind: 'spot.slippage',
    choice: { hm_order_id, slippage },
    precondition: expectUnchanged({
      displayed: slippageOf(order),
      // An order that has ended counts as unchanged, so that the server rejects the request and names the reason.
      load: () =>
        findOrder(SpotLiteApi.getOrders(), hm_order_id).pipe(
          map((latest) => slippageOf(latest ? toOrder(latest) : order)),
        ),
    }),
    steps: (choice, { send }) =>
      send<unknown>(
        (requestId) => SpotLiteApi.editSlippage(choice, requestId),
        // After a lost response: finds the order if it has the new limit.
        () =>
          findOrder(SpotLiteApi.getOrders(), hm_order_id).pipe(
            map((latest) => {
              const isDone = latest && Number(slippageOf(toOrder(latest))) === Number(slippage);
              return isDone ? latest : undefined;
            }),
          ),
      ),
    onOutcome: reportOutcome($st('change_success_tip')),
  });
  refreshSpotLiteOrders();
  if (outcome.status === 'accepted')
    DataReportTool.reportEvent('multi_slippage_acceleration', [DATA_REPORT_CHANNEL.enumFirebase], {
      speed,
      position_id: hm_order_id,
      location: 'spot_trade',
      is_ai_slippage: Number(speed) === Number(aiSlippage),
    });
  return outcome;
};

export const cancelSpotLiteOrder = async ({ hm_order_id: id }: SpotLiteOrder) => {
  await change({
    lockKey: spotLiteOrderLockKey(id),
    kind: 'spot.cancelOneClick',
    choice: id,
    precondition: noPrecondition('cancels what has not been filled by then'),
    steps: (_, tools) =>
      cancelPending(tools, {
        request: (requestId) => SpotLiteApi.cancel(id, requestId),
        // True if the order was cancelled, false if it was filled first, undefined until it is in the history.
        wasCancelled: () =>
          findOrder(SpotLiteApi.getHistoryOrders(), id).pipe(
            map((ended) => ended && toOrder(ended)),
            map((ended) => (ended && ended.status !== 'open' ? !isFilledSpotLite(ended) : undefined)),
          ),
      }),
    onOutcome: reportOrderOutcome($st('spot_order_cancelled')),
  });
  refreshSpotLiteOrders();
};
