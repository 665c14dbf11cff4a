import { defer, map, type Observable } from 'rxjs';
import { costDecimals, TradeValidator } from '@/futures/open/TradeValidator';
import { tradeError } from '@/futures/terms/tradeErrors';
import type { CustomOrderSide } from '@/futures/terms/orders';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { acquireKeyResolver, dataOf } from '@/trade_api/keyResolver';
import { ExchangeID } from '@/trade_api/markets/marketSupport';
import { type Fields, given, hosts } from '@/trade_api/requests';
import { SpotLiteApi } from './SpotLiteApi';

/** A filled spot form. */
export interface SpotUIOrder {
  symbol: ExchangeSymbol;
  side: CustomOrderSide;
  orderType: 'LIMIT' | 'MARKET' | 'ONE_CLICK';
  /** In the base coin; what a purchase without a price may spend is in the quote coin. */
  amount: string;
  /** The limit. */
  price?: string;
  curPrice: string | number;
  ask1?: number;
  bid1?: number;
  /** Proves that the user has confirmed this very order. */
  txnID?: string;
}

/** Checks a form against the limits of its pair, and cuts its amount to the pair's decimals. */
const sizeOf = ({ symbol, side, orderType, amount, price, curPrice }: SpotUIOrder): Fields => {
  if (!new SafeDecimal(amount).greaterThan(0)) throw tradeError('TRADE_NO_INVEST');
  const quantity = new SafeDecimal(amount).toDecimalPlaces(symbol.amount);
  if (orderType === 'LIMIT') {
    const limit = new SafeDecimal(price);
    if (!limit.greaterThan(0)) throw tradeError('TRADE_NO_LIMIT_PRICE');
    const error = TradeValidator.validateLimitQty(quantity, symbol, limit);
    if (error) throw error;
    return { amount: quantity.toFixed(), price: limit.toFixed() };
  }
  if (!(Number(curPrice) > 0)) throw tradeError('TRADE_NO_CURRENT_PRICE');
  const about = { symbol, tradePrice: curPrice, leverage: 1 };
  if (side === 'BUY') {
    const value = new SafeDecimal(amount).toDecimalPlaces(costDecimals(symbol));
    const broken = TradeValidator.getValidateMarketSpending({ ...about, value, investSide: 'quote' });
    if (broken) throw broken.error;
    return { spending: value.toFixed() };
  }
  const broken = TradeValidator.getValidateMarketQty({ ...about, value: quantity, investSide: 'base' });
  if (broken) throw broken.error;
  return { amount: quantity.toFixed() };
};

/** What is busy while a pair's form sends an order. */
export const spotFormInWork = (symbol: string) => `spot/order/${symbol}`;

export const processSpotUIOrderRequest = (order: SpotUIOrder): Fields => {
  const { symbol, side, orderType, txnID } = order;
  return {
    exchange: ExchangeID.VIZEDIR2,
    symbol: symbol.symbol,
    base: symbol.base,
    quote: symbol.quote,
    type: orderType === 'LIMIT' ? 'limit' : 'market',
    side: side === 'BUY' ? 'buy' : 'sell',
    ...sizeOf(order),
    ...given({ txn_id: txnID }),
  };
};

interface CreatedSpotOrder {
  id: string;
}

export const createSpotOrderAPI = (request: Fields, once?: string): Observable<CreatedSpotOrder> =>
  acquireKeyResolver()
    .requestSigner.getSignRequestV2<CreatedSpotOrder>(
      'POST',
      `${hosts().velkorSpotApiHost}/order/`,
      request,
      once,
    )
    .pipe(map(dataOf));

export const createSpotOrder = (order: SpotUIOrder, once?: string): Observable<CreatedSpotOrder> =>
  defer(() => {
    const { ask1 = 0, bid1 = 0 } = order;
    const request = processSpotUIOrderRequest(order);
    return createSpotOrderAPI({ ...request, ...(ask1 > 0 && { ask1 }), ...(bid1 > 0 && { bid1 }) }, once);
  });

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
  defer(() => SpotLiteApi.createBot({ ...processSpotUIOrderRequest(order), ...given({ ...options }) }, once));
