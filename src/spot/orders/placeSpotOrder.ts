import { map } from 'rxjs';
import type { ExchangeOrderType } from '@/base/trade/orderTypes';
import { checkMarketSupportV2Api, ExchangeID } from '@/market/catalogue/marketSupport';
import { FormatNumStr } from '@/network/number/NumberFormatter';
import { acquireKeyResolver, unwrapEnvelope } from '@/network/request/keyResolver';
import { type Fields, hosts, readCreatedId } from '@/network/request/requests';

interface SpotParam {
  base: string;
  quote: string;
  /** A `ManualOrderType`, usually `market` or `limit`. The other types are bots. */
  type: ExchangeOrderType;
  side: 'buy' | 'sell';
  /** Id of the market. By default the exchange's own spot market. */
  exchange?: string;
}
/** A market order. Purchases set `spending`, sales `amount`, which is in the base coin. */
export interface MarketParam extends SpotParam {
  amount?: string | number;
  /** Amount in the quote coin. */
  spending?: string | number;
}
/** A limit order. */
export interface CustomParam extends SpotParam {
  price: string | number;
  amount: string | number;
}

const sendSpotOrder = (body: Fields, type: ExchangeOrderType, requestId?: string) => {
  const { requestSigner } = acquireKeyResolver();
  // Only the exchange's own spot market has the newer service.
  const response = checkMarketSupportV2Api(String(body.exchange))
    ? requestSigner.getSignRequestV2('POST', `${hosts().velkorSpotApiHost}/order/`, body, requestId)
    : requestSigner.getSignRequest('POST', '/trades/create_order', body, requestId);
  return response.pipe(
    map((envelope) => {
      const data = unwrapEnvelope(envelope);
      // The response is the id, or a record that contains it.
      const orderId = typeof data === 'string' ? data : readCreatedId('id')(data).id;
      // Same form as the result of a new bot. Spot orders have no `status`.
      return { status: 0, orderId, orderType: type, orderData: data };
    }),
  );
};

const commonFields = ({ base, quote, type, side, exchange = ExchangeID.VIZEDIR2 }: SpotParam) => ({
  exchange,
  base,
  quote,
  type,
  side,
  symbol: `${base}/${quote}`,
});
const numberText = (value?: string | number) =>
  value === undefined || value === '' ? null : FormatNumStr(value);

export const createMarketOrder = (param: MarketParam, requestId?: string) =>
  sendSpotOrder(
    { ...commonFields(param), amount: numberText(param.amount), spending: numberText(param.spending) },
    param.type,
    requestId,
  );

/** `note` is a free text for the server's record, `requestId` the idempotency key. */
export const createCustomOrder = (param: CustomParam, note?: string, requestId?: string) =>
  sendSpotOrder(
    {
      ...commonFields(param),
      note: note || null,
      price: numberText(param.price),
      amount: numberText(param.amount),
    },
    param.type,
    requestId,
  );

/** Exactly one of them is set. */
export type SpotOrderRequest =
  | { marketParam: MarketParam; customParam?: undefined }
  | { customParam: CustomParam; marketParam?: undefined };

/** Places an order at the market price or with a limit. `requestId`: idempotency key. */
export const placeSpotOrder = ({ marketParam, customParam }: SpotOrderRequest, requestId?: string) =>
  marketParam
    ? createMarketOrder(marketParam, requestId)
    : createCustomOrder(customParam, undefined, requestId);
