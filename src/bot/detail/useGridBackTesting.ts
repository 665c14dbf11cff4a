import { map } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { toOptionalNumber, toRecordOrEmpty } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';
import { hosts, sendQuery } from '@/network/request/requests';

/** Yearly return of a grid's settings with past prices, as a fraction. */
const tbOrdersBackTesting = (hm_order_id: string) =>
  sendQuery(`${hosts().tradingBotApiHost}/${ExchangeOrderType.gridV4}/${hm_order_id}/backtesting/`, {}).pipe(
    map((response) => toOptionalNumber(toRecordOrEmpty(response).backtesting)),
  );

/** Result of a grid's back-test. Undefined while loading, after an error, and for other types, which have none. */
export const useGridBackTesting = (orderId: string, orderType: string): number | undefined =>
  useQuery({
    key: ['gridBackTesting', orderId],
    queryFn: () => tbOrdersBackTesting(orderId),
    enabled: orderType === ExchangeOrderType.gridV4,
  }).data;
