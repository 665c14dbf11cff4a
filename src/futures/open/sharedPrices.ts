import { firstValueFrom, map } from 'rxjs';
import { OutdatedError } from '@/change/checks';
import { isPriceOutOfTolerance } from '@/change/priceMoves';
import { requireLivePrice } from '@/change/requireLivePrice';
import { type Pair, queryPrice } from '@/futures/pair/queryPrice';
import { type BBOTier, getBBOPrice } from '@/futures/terms/bboTiers';
import { requestOrderBook } from '@/market/depth/requestOrderBook';
import type { Numeric } from '@/network/number/SafeDecimal';
import type { OrderCheck } from '@/order/submit/submitOrder';
import type { CustomOrderSide } from '@/order/terms';
import type { TriggerPriceType } from '@/order/triggerTerms';
import type { FutureUIOrderParams } from './manual/futuresOrder';

/**
 * Current last and mark price of a pair. Throws if the price named by `needed` is unavailable. Any other missing price is replaced
 * by the displayed one.
 */
export const fetchCurrentPrices = async (
  pair: Pair,
  seen: Pick<FutureUIOrderParams, 'curPrice' | 'markPrice'>,
  needed?: TriggerPriceType,
) => {
  const ask = (type: TriggerPriceType) => {
    const price$ = queryPrice(pair, type);
    return firstValueFrom(type === needed ? requireLivePrice(price$) : price$);
  };
  const [latest, mark] = await Promise.all([ask('LASTPRICE'), ask('MARKPRICE')]);
  return { curPrice: latest ?? seen.curPrice, markPrice: mark ?? latest ?? seen.markPrice };
};

/** A check that gets the current prices, which all checks of an order share. */
export type PriceCheck<Choice> = (
  choice: Choice,
  prices: ReturnType<typeof fetchCurrentPrices>,
) => ReturnType<OrderCheck<Choice>>;

/** Milliseconds for which checks share the same prices. */
const sharedFor = 1000;

/** Fetches prices once for consecutive checks of an order. */
export const withSharedPrices = <Choice>(
  ask: (choice: Choice) => ReturnType<typeof fetchCurrentPrices>,
  checks: readonly PriceCheck<Choice>[],
): OrderCheck<Choice>[] => {
  let last: { asked: number; prices: ReturnType<typeof fetchCurrentPrices> } | undefined;
  return checks.map((check, index) => (choice) => {
    if (!last || index === 0 || Date.now() - last.asked > sharedFor) {
      last = { asked: Date.now(), prices: ask(choice) };
      // Prevents an unhandled rejection: the check that awaits the prices may run later.
      last.prices.catch(() => {});
    }
    return check(choice, last.prices);
  });
};

/** Whether the current price is close to the displayed one, or better for the user. */
export const isPriceStillAcceptable = (side: CustomOrderSide, now: Numeric = 0, seen: Numeric = 0): boolean =>
  Number(now) > 0 && (!(Number(seen) > 0) || !isPriceOutOfTolerance(side, now, seen));

/** Checks the price of an order book level before sending, as the order gets the price at its arrival. Throws without a book. */
export const checkBookLevel = async (
  { base, quote }: Pair,
  side: CustomOrderSide,
  tier: BBOTier,
  seen?: Numeric,
): Promise<void> => {
  const book$ = requestOrderBook({ base, quote, limit: 10 });
  const now = await firstValueFrom(
    requireLivePrice(book$.pipe(map((book) => getBBOPrice(side, tier, book)))),
  );
  if (!isPriceStillAcceptable(side, now, seen)) throw new OutdatedError();
};
