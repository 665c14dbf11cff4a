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
import type { FutureUIOrderParams } from './byHand/futuresOrder';

/**
 * Both prices of a pair as they are now. It fails where nobody tells the one that an order hangs on; what has a price of its
 * own, such as a limit, names none, and goes on by what its user has seen.
 */
export const pricesOfNow = async (
  pair: Pair,
  seen: Pick<FutureUIOrderParams, 'curPrice' | 'markPrice'>,
  needed?: TriggerPriceType,
) => {
  const ask = (type: TriggerPriceType) => {
    const told = queryPrice(pair, type);
    return firstValueFrom(type === needed ? requireLivePrice(told) : told);
  };
  const [latest, mark] = await Promise.all([ask('LASTPRICE'), ask('MARKPRICE')]);
  return { curPrice: latest ?? seen.curPrice, markPrice: mark ?? latest ?? seen.markPrice };
};

/** Looks at an order and at the prices of this look, which all of its checks share. */
export type PriceCheck<Choice> = (
  choice: Choice,
  prices: ReturnType<typeof pricesOfNow>,
) => ReturnType<OrderCheck<Choice>>;

/** Milliseconds for which prices are those of one look. */
const moment = 1000;

/** All checks of an order that look at it together share the answer that the first of them has asked for. */
export const atSamePrices = <Choice>(
  ask: (choice: Choice) => ReturnType<typeof pricesOfNow>,
  checks: readonly PriceCheck<Choice>[],
): OrderCheck<Choice>[] => {
  let last: { asked: number; prices: ReturnType<typeof pricesOfNow> } | undefined;
  return checks.map((check, place) => (choice) => {
    if (!last || place === 0 || Date.now() - last.asked > moment) {
      last = { asked: Date.now(), prices: ask(choice) };
      // The check that minds may come later.
      last.prices.catch(() => {});
    }
    return check(choice, last.prices);
  });
};

/** Whether an order at the market price still gets about the price that its user has seen, or a better one. */
export const isPriceStillAcceptable = (side: CustomOrderSide, now: Numeric = 0, seen: Numeric = 0): boolean =>
  Number(now) > 0 && (!(Number(seen) > 0) || !isPriceOutOfTolerance(side, now, seen));

/** An order that takes its price from a level of the book gets that of its arrival: nothing is sent by a silent book. */
export const checkLevel = async (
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
