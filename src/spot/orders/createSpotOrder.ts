import { defer, map, type Observable } from 'rxjs';
import { CancelledSince, type SearchResult } from '@/change/change';
import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import { type CreatedOrder, postOrder } from '@/futures/orders/manualOrder';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import { displayedBestPrices } from '@/market/depth/displayedBestPrices';
import { AccountTradeType } from '@/network/edition/edition';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Fields } from '@/network/request/requests';
import { tradeError } from '@/order/errors/tradeErrors';
import { costDecimals, TradeValidator } from '@/order/submit/TradeValidator';
import type { CustomOrderSide } from '@/order/terms';
import { findOrderByRequest, hasEndedUnfilled } from './orderRequests';

/** Values of the order form. */
export interface SpotUIOrder {
  symbol: ExchangeSymbol;
  side: CustomOrderSide;
  /** ONE_CLICK: at the market price with a slippage limit; sent by `createOneClickSpotOrder`. */
  orderType: 'LIMIT' | 'MARKET' | 'ONE_CLICK';
  /** The order may only wait in the order book, and never trade at once. */
  isPostOnly?: boolean;
  /** Quantity in the base coin. For purchases without a limit price, the value in the quote coin. */
  amount: string;
  /** Limit price. */
  price?: string;
  /** Current price, with which market orders are checked against the pair's limits. */
  curPrice: string | number;
  /** Best prices, sent with the order. Default: those of the displayed order book. */
  ask1?: number;
  bid1?: number;
}

/** `spending` is a value in the quote coin, `amount` a quantity in the base coin. */
type Size = Partial<Record<'amount' | 'price' | 'spending', string>>;

/**
 * The size of an order, rounded to the pair's decimals. Needs no market price, so that an earlier order can always be searched.
 */
export const spotSizeOf = ({
  symbol,
  side,
  orderType,
  amount,
  price = '',
}: Omit<SpotUIOrder, 'curPrice'>): Size => {
  if (orderType !== 'LIMIT' && side === 'BUY')
    return { spending: new SafeDecimal(amount).toDecimalPlaces(costDecimals(symbol)).toFixed() };
  const quantity = new SafeDecimal(amount).toDecimalPlaces(symbol.amount).toFixed();
  return orderType === 'LIMIT'
    ? { amount: quantity, price: new SafeDecimal(price).toFixed() }
    : { amount: quantity };
};

/** Throws if a value is missing, or the pair doesn't allow the size. `filled`: see `TradeValidator.validateLimitQty`. */
export const checkSpotSize = (order: SpotUIOrder, filled = 0): void => {
  const { symbol, orderType, price, curPrice } = order;
  if (!new SafeDecimal(order.amount).greaterThan(0)) throw tradeError('TRADE_NO_INVEST');
  if (orderType === 'LIMIT' && !new SafeDecimal(price ?? '').greaterThan(0))
    throw tradeError('TRADE_NO_LIMIT_PRICE');
  const { spending, amount = '' } = spotSizeOf(order);
  if (orderType === 'LIMIT') {
    const [reduceOnly, verifyMax] = [false, true];
    const error = TradeValidator.validateLimitQty(
      new SafeDecimal(amount),
      symbol,
      new SafeDecimal(price ?? ''),
      reduceOnly,
      verifyMax,
      filled,
    );
    if (error) throw error;
    return;
  }
  if (!(Number(curPrice) > 0)) throw tradeError('TRADE_NO_CURRENT_PRICE');
  const market = { symbol, tradePrice: curPrice, leverage: 1 };
  const exceededLimit =
    spending === undefined
      ? TradeValidator.getValidateMarketQty({ ...market, value: new SafeDecimal(amount), investSide: 'base' })
      : TradeValidator.getValidateMarketSpending({
          ...market,
          value: new SafeDecimal(spending),
          investSide: 'quote',
        });
  if (exceededLimit) throw exceededLimit.error;
};

/** Locked while the form of a pair sends an order. */
export const spotFormLockKey = (symbol: string) => `spot/order/${symbol}`;

const typeOf = ({ orderType, isPostOnly, side }: SpotUIOrder) => {
  if (orderType === 'LIMIT') return isPostOnly ? 'POST' : 'LIMIT';
  // Sales need a quantity. With a value, a remainder of the coin could be left over.
  return side === 'BUY' ? 'MARKET' : 'MARKET_QTY';
};

export const processSpotUIOrderRequest = (order: SpotUIOrder) => {
  checkSpotSize(order);
  return {
    accountType: AccountTradeType.bot,
    symbol: order.symbol.symbol,
    type: typeOf(order),
    side: order.side,
    ...spotSizeOf(order),
  };
};

/**
 * Spot orders use the endpoint of futures orders, and are paid from the spot account, which the servers call `bot`. `requestId`:
 * idempotency key. `txnID` proves that the user has verified a large order.
 */
export const createSpotOrder = (
  order: SpotUIOrder,
  requestId?: string,
  txnID?: unknown,
): Observable<CreatedOrder> =>
  defer(() => {
    const { ask1 = 0, bid1 = 0 } = { ...displayedBestPrices(order.symbol), ...order };
    const request = processSpotUIOrderRequest(order);
    const bestPrices = { ...(ask1 > 0 && { ask1 }), ...(bid1 > 0 && { bid1 }) };
    return postOrder({ ...request, ...bestPrices }, requestId, txnID);
  });

interface SentOrder extends SpotUIOrder {
  /** The price was a suggestion that follows the market. */
  isPriceSuggested?: boolean;
}

/** The fields by which an order is found. */
const comparedFieldsOf = (order: SentOrder): Fields => {
  const request = botRequestOf(order);
  if (!order.isPriceSuggested) return request;
  // A suggested price may have changed since the order was sent, so it isn't compared. Instead, `findOrderByRequest` compares the
  // type, except for post-only orders: their records say "limit".
  return { ...request, price: undefined, type: order.isPostOnly ? undefined : request.type };
};

/**
 * Finds the order of a form after a lost response. If it was cancelled without any fill, returns it as `CancelledSince`: sending
 * the same form again is then a new order, not a retry.
 */
export const findSpotOrder = (order: SentOrder, sent: SentRequest): Observable<SearchResult<CreatedOrder>> =>
  findOrderByRequest(sent, comparedFieldsOf(order)).pipe(
    map(
      (found) => found && (hasEndedUnfilled(found) ? new CancelledSince({ id: found.id }) : { id: found.id }),
    ),
  );

/** The same order with the field names and values of the bot services and of order records. */
export const botRequestOf = (order: SpotUIOrder) => ({
  // The exchange's own market.
  exchange: ExchangeID.VIZEDIR2,
  symbol: order.symbol.symbol,
  base: order.symbol.base,
  quote: order.symbol.quote,
  type: order.orderType === 'LIMIT' ? 'limit' : 'market',
  side: order.side === 'BUY' ? 'buy' : 'sell',
  ...spotSizeOf(order),
});
