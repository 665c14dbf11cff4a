import { catchError, defer, map, type Observable, of, switchMap, timeout } from 'rxjs';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { OrderBook } from './OrderBook';
import { reachedPrice, valueOfLevel } from './reachedPrice';
import { requestOrderBook } from './requestOrderBook';

// A market order is filled at the best price of the order book first, and then at worse ones if it is large. The slippage is the
// distance between the best price and the worst one that it reaches. Users are warned before they send an order with a high one.

/** Maximum slippage that orders are sent with, as a fraction, if the exchange recommends none. */
export const fallbackSlippage = '0.005';

interface MarketOrder {
  /** Lower case. */
  side: 'buy' | 'sell';
  quantity: Numeric;
  /** `base`: the quantity is in the base coin. `quote`: it is a value in the quote coin. */
  quantityType: 'base' | 'quote';
  /** Slippage above which the user is warned, as a fraction of the best price. 0.005 by default. */
  slippageThreshold?: number;
}

export interface SlippageResult {
  isExceeded: boolean;
  /** Distance of `estimatedLastPrice` from the best price, as a fraction of the latter. */
  slippageRatio: number;
  /** Worst price that the order reaches in the order book. */
  estimatedLastPrice: string;
  bestPrice: string;
  side: MarketOrder['side'];
}

/** Estimates the slippage of a market order. Undefined for an empty order or an empty book. */
export const computeSlippage = ({
  orderBook: { asks, bids },
  side,
  quantity,
  quantityType,
  slippageThreshold = 0.005,
}: MarketOrder & { orderBook: OrderBook }): SlippageResult | undefined => {
  const levels = side === 'buy' ? asks : bids;
  const best = levels[0]?.price;
  if (!best || !new SafeDecimal(quantity).greaterThan(0)) return undefined;
  const sizeOf = quantityType === 'base' ? (level: { quantity: number }) => level.quantity : valueOfLevel;
  // An order that is larger than the book reaches at least its last price.
  const last = reachedPrice(levels, quantity, sizeOf) ?? levels.at(-1)?.price ?? best;
  const ratio = new SafeDecimal(last).minus(best).abs().div(best);
  return {
    isExceeded: ratio.greaterThan(slippageThreshold),
    slippageRatio: ratio.toNumber(),
    estimatedLastPrice: new SafeDecimal(last).toFixed(),
    bestPrice: new SafeDecimal(best).toFixed(),
    side,
  };
};

/** Number of prices to load. The best ones are so close together that with few of them, no order would exceed the threshold. */
const requestedLevels = 1000;

/** Estimates the slippage with the current order book. Returns undefined, not an error, if that can't be loaded in time. */
export const checkSlippageFromOrderBook = ({
  pair: { base, quote },
  timeoutMs = 1000,
  ...order
}: MarketOrder & { pair: { base: string; quote: string }; timeoutMs?: number }): Observable<
  SlippageResult | undefined
> =>
  requestOrderBook({ base, quote, limit: requestedLevels }).pipe(
    timeout({ first: timeoutMs }),
    map((orderBook) => computeSlippage({ ...order, orderBook })),
    catchError(() => {
      const { quantity, quantityType } = order;
      getTradeDependencyInstance().report('checkSlippageFromOrderBook_error', {
        quantity: String(quantity),
        quantityType,
        symbol: `${base}/${quote}`,
      });
      return of(undefined);
    }),
  );

interface SlippageCheckOptions<Order, Answer> {
  disabled?: boolean;
  checkSlippage: (order: Order) => Observable<SlippageResult | undefined>;
  /** Called if the slippage is too high. Emits the user's decision, or a warning that the caller shows later. */
  showWarning: (result: SlippageResult) => Observable<Answer>;
}

/**
 * Returns a function that checks the slippage of an order before it is sent. It emits true if the order can be sent without a
 * warning, and otherwise what `showWarning` emits. If the check or the warning fails, the order can be sent.
 */
export const createSlippageCheckFlow =
  <Order, Answer = boolean>({ disabled, checkSlippage, showWarning }: SlippageCheckOptions<Order, Answer>) =>
  (order: Order): Observable<Answer | true> =>
    disabled
      ? of(true as const)
      : defer(() => checkSlippage(order)).pipe(
          switchMap((result) => (result?.isExceeded ? showWarning(result) : of(true as const))),
          catchError(() => of(true as const)),
        );
