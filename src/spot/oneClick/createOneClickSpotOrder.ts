import { defer, type Observable } from 'rxjs';
import { given } from '@/network/request/ask';
import { botRequestOf, type SpotUIOrder } from '@/spot/orders/spotOrder';
import { SpotLiteApi } from './SpotLiteApi';

/** Where the server itself trades, a side is written as on the futures market: it takes any other word for a sale. */
export const oneClickRequestOf = (order: SpotUIOrder) => ({ ...botRequestOf(order), side: order.side });

interface OneClickOptions {
  /** A part of the price. */
  slippage?: string;
  key_id?: string;
}

/** An order at the best price, which the server carries out within a slippage. */
export const createOneClickSpotOrder = (
  order: SpotUIOrder,
  options: OneClickOptions,
  once?: string,
): Observable<{ hm_order_id: string }> =>
  defer(() => SpotLiteApi.createBot({ ...oneClickRequestOf(order), ...given({ ...options }) }, once));
