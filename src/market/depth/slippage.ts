import { catchError, defer, map, type Observable, of, switchMap, timeout } from 'rxjs';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { OrderBook } from './OrderBook';
import { reachedPrice, valueOfLevel } from './reachedPrice';
import { requestOrderBook } from './requestOrderBook';

/** How far orders may trade from the price where the exchange has recommended nothing else, as a part of it. */
export const usualSlippage = '0.005';

// Before a market order is sent: how far it would walk the book.

interface MarketOrder {
  /** In small letters, as books are read. */
  side: 'buy' | 'sell';
  quantity: Numeric;
  /** Whether the quantity is one of base coins, or a value in the quote coin. */
  quantityType: 'base' | 'quote';
  /** A part of the best price; above it the user is warned. */
  slippageThreshold?: number;
}

export interface SlippageResult {
  isExceeded: boolean;
  /** How far the last price lies from the best one, as a part of it. */
  slippageRatio: number;
  estimatedLastPrice: string;
  bestPrice: string;
  side: MarketOrder['side'];
}

/** Nothing for an order of nothing, or where nobody trades. */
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

/** A few levels lie so close together that nothing would ever be warned of. */
const levelsWanted = 1000;

/** The same against the pair's book as it is now. A book that doesn't come in time gives nothing, and never an error. */
export const checkSlippageFromOrderBook = ({
  pair: { base, quote },
  timeoutMs = 1000,
  ...order
}: MarketOrder & { pair: { base: string; quote: string }; timeoutMs?: number }): Observable<
  SlippageResult | undefined
> =>
  requestOrderBook({ base, quote, limit: levelsWanted }).pipe(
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

interface Flow<Order, Answer> {
  disabled?: boolean;
  checkSlippage: (order: Order) => Observable<SlippageResult | undefined>;
  /** The user's answer, or what they are still to be asked: false stops the order. */
  showWarning: (result: SlippageResult) => Observable<Answer>;
}

/** Whether an order may go on. Only the user's own answer stops it, never a check that fails. */
export const createSlippageCheckFlow =
  <Order, Answer = boolean>({ disabled, checkSlippage, showWarning }: Flow<Order, Answer>) =>
  (order: Order): Observable<Answer | true> =>
    disabled
      ? of(true as const)
      : defer(() => checkSlippage(order)).pipe(
          switchMap((result) => (result?.isExceeded ? showWarning(result) : of(true as const))),
          catchError(() => of(true as const)),
        );
