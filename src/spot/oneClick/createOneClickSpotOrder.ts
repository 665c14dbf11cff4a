import { defer, type Observable } from 'rxjs';
import { omitEmptyFields } from '@/network/request/requests';
import { botRequestOf } from '@/spot/orders/botRequestOf';
import { checkSpotSize, type SpotUIOrder } from '@/spot/orders/spotOrderSize';
import { SpotLiteApi } from './SpotLiteApi';

/**
 * The request for a one-click order. Its service belongs to those of the trading bots, and has almost the same fields. But it
 * expects "BUY" or "SELL" as side, and treats every other value as a sale, even "buy".
 */
export const oneClickRequestOf = (order: SpotUIOrder) => ({ ...botRequestOf(order), side: order.side });

interface OneClickOptions {
  /** Fraction of the price. */
  slippage?: string;
  /** Id of the API key with which the server trades for the user. */
  key_id?: string;
}

/** Creates an order at the best price, which the server fills within a slippage limit. `requestId`: idempotency key. */
export const createOneClickSpotOrder = (
  order: SpotUIOrder,
  options: OneClickOptions,
  requestId?: string,
): Observable<{ hm_order_id: string }> =>
  defer(() => {
    checkSpotSize(order);
    return SpotLiteApi.createBot(
      { ...oneClickRequestOf(order), ...omitEmptyFields({ ...options }) },
      requestId,
    );
  });
