import { catchError, firstValueFrom, map, type Observable, of, timeout } from 'rxjs';
import { isFarPrice } from '@/component/change/priceMoves';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { requestOrderBook } from '@/market/depth/requestOrderBook';
import type { Numeric } from '@/network/number/SafeDecimal';
import { querySymbolTicker } from '@/trade_api/spot/tickers';
import type { OrderCheck } from '@/trade_api/submit/submitOrder';
import type { CustomOrderSide } from '@/trade_api/orderTerms';
import type { TriggerPriceType } from '@/trade_api/triggerTerms';
import { queryFuturesIndexOnce } from '../pair/futuresIndexOnce';
import { type BBOTier, getBBOPrice } from '../terms/bboTiers';
import type { FutureUIOrderParams } from './futuresOrder';

type Pair = Pick<ExchangeSymbol, 'symbol' | 'base' | 'quote'>;

/** A pair's price as it is now, once; nothing where nobody tells it. */
export const queryPrice = (
  { symbol, base, quote }: Pair,
  type: TriggerPriceType = 'LASTPRICE',
): Observable<number | undefined> => {
  const told =
    type === 'MARKPRICE'
      ? queryFuturesIndexOnce(symbol).pipe(map(({ markPrice }) => Number(markPrice)))
      : querySymbolTicker(base, quote);
  return told.pipe(
    map((price) => (price > 0 ? price : undefined)),
    catchError(() => of(undefined)),
  );
};

/** Both prices of a pair as they are now; those that the user has seen where nobody tells them. */
export const pricesOfNow = async (pair: Pair, seen: Pick<FutureUIOrderParams, 'curPrice' | 'markPrice'>) => {
  const [latest, mark] = await Promise.all(
    (['LASTPRICE', 'MARKPRICE'] as const).map((type) => firstValueFrom(queryPrice(pair, type))),
  );
  return { curPrice: latest ?? seen.curPrice, markPrice: mark ?? seen.markPrice };
};

/** Looks at an order and at the prices of this look, which all of its checks share. */
export type PriceCheck<Choice> = (
  choice: Choice,
  prices: ReturnType<typeof pricesOfNow>,
) => ReturnType<OrderCheck<Choice>>;

/** Whenever an order is looked at, the first of its checks asks for the prices, and the others take that answer. */
export const atSamePrices = <Choice>(
  ask: (choice: Choice) => ReturnType<typeof pricesOfNow>,
  checks: readonly PriceCheck<Choice>[],
): OrderCheck<Choice>[] => {
  let prices: ReturnType<typeof pricesOfNow>;
  return checks.map((check, place) => (choice) => {
    if (place === 0) prices = ask(choice);
    return check(choice, prices);
  });
};

/** Whether an order at the market price still gets about the price that its user has seen, or a better one. */
export const isPriceAsSeen = (side: CustomOrderSide, now: Numeric = 0, seen: Numeric = 0): boolean =>
  !(Number(now) > 0 && Number(seen) > 0) || !isFarPrice(side, now, seen);

/** Milliseconds that an order waits for the book. */
const bookTime = 3000;

/** Whether the book still gives the price of a level: nothing is sent by one that has fallen silent. */
export const isLevelLive = ({ base, quote }: Pair, side: CustomOrderSide, tier: BBOTier): Promise<boolean> =>
  firstValueFrom(
    requestOrderBook({ base, quote, limit: 10 }).pipe(
      timeout(bookTime),
      map((book) => getBBOPrice(side, tier, book) !== undefined),
      catchError(() => of(false)),
    ),
  );
