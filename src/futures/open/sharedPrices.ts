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

// Prices can change between the moment when the user sees them and the moment when a futures order is sent. This file loads the
// current ones, shares them among the checks of an order, and compares them with the displayed ones.

/**
 * Current last and mark price of a pair. Throws if the price named by `requiredType` is unavailable. Without that requirement, a
 * missing last price is replaced by the displayed one, and a missing mark price by the last price.
 */
export const fetchCurrentPrices = async (
  pair: Pair,
  displayedPrices: Pick<FutureUIOrderParams, 'curPrice' | 'markPrice'>,
  requiredType?: TriggerPriceType,
) => {
  const fetchPrice = (type: TriggerPriceType) => {
    const price$ = queryPrice(pair, type);
    return firstValueFrom(type === requiredType ? requireLivePrice(price$) : price$);
  };
  const [latest, mark] = await Promise.all([fetchPrice('LASTPRICE'), fetchPrice('MARKPRICE')]);
  return {
    curPrice: latest ?? displayedPrices.curPrice,
    markPrice: mark ?? latest ?? displayedPrices.markPrice,
  };
};

/** A check that gets the current prices, which all checks of an order share. */
export type PriceCheck<Choice> = (
  choice: Choice,
  prices: ReturnType<typeof fetchCurrentPrices>,
) => ReturnType<OrderCheck<Choice>>;

/** Milliseconds for which checks share the same prices. */
const maxAge = 1000;

/** Fetches prices once for consecutive checks of an order. */
export const withSharedPrices = <Choice>(
  fetchPrices: (choice: Choice) => ReturnType<typeof fetchCurrentPrices>,
  checks: readonly PriceCheck<Choice>[],
): OrderCheck<Choice>[] => {
  let last: { requestedAt: number; prices: ReturnType<typeof fetchCurrentPrices> } | undefined;
  return checks.map((check, index) => (choice) => {
    // The first check starts a new run, which needs new prices.
    if (!last || index === 0 || Date.now() - last.requestedAt > maxAge) {
      last = { requestedAt: Date.now(), prices: fetchPrices(choice) };
      // Prevents an unhandled rejection: the check that awaits the prices may run later.
      last.prices.catch(() => {});
    }
    return check(choice, last.prices);
  });
};

/** Whether the current price is close to the displayed one, or better for the user. */
export const isPriceStillAcceptable = (
  side: CustomOrderSide,
  currentPrice: Numeric = 0,
  displayedPrice: Numeric = 0,
): boolean => {
  if (!(Number(currentPrice) > 0)) return false;
  // If the user saw no price, any current one is acceptable.
  if (!(Number(displayedPrice) > 0)) return true;
  return !isPriceOutOfTolerance(side, currentPrice, displayedPrice);
};

/**
 * Checks the current price of an order book level, for orders that are sent without a price and get that of the level on arrival.
 * Throws if it is considerably worse than the displayed one, or if the order book is unavailable.
 */
export const checkBookLevel = async (
  { base, quote }: Pair,
  side: CustomOrderSide,
  tier: BBOTier,
  displayedPrice?: Numeric,
): Promise<void> => {
  const book$ = requestOrderBook({ base, quote, limit: 10 });
  const currentPrice = await firstValueFrom(
    requireLivePrice(book$.pipe(map((book) => getBBOPrice(side, tier, book)))),
  );
  if (!isPriceStillAcceptable(side, currentPrice, displayedPrice)) throw new OutdatedError();
};
