import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { concatWith, filter, first, interval, map, repeat } from 'rxjs';
import { usePageActive } from '@/base/activity/usePageActive';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { readTicker } from '@/market/ticker/useShownTicker';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Milliseconds after which a price that nobody knew is asked for again. */
const untilNextTry = 10_000;
/** Milliseconds after which a price that nobody typed follows the market. */
const pace = 5000;

/**
 * The price in the form. A first order needs no typing of it; what the user typed or tapped meanwhile stays. What they didn't
 * follows the market until there is an amount, which belongs to a price, and is asked for anew whenever they come back.
 */
export const useOrderPrice = (
  { base, quote, precision }: ExchangeSymbol,
  amount: string,
  /** Of an order that waits for one. */
  trigger?: string,
) => {
  const [known, setKnown] = useState<string>();
  // What is to hold after a fall is no price to buy or sell at now, and the other way round.
  const [typed, setTyped] = useState<{ now?: string; atTrigger?: string }>({});
  const meaning = trigger === undefined ? 'now' : 'atTrigger';
  const isActive = usePageActive();
  const typedAmount = useRef(amount);
  useLayoutEffect(() => {
    typedAmount.current = amount;
  });
  useEffect(() => {
    if (!isActive) return undefined;
    const later$ = interval(pace).pipe(
      filter(() => typedAmount.current === ''),
      map(() => readTicker(base, quote)?.latest ?? 0),
      filter(Boolean),
    );
    const asking = querySymbolTicker(base, quote)
      .pipe(repeat({ delay: untilNextTry }), first(Boolean), concatWith(later$))
      .subscribe((latest) => setKnown(new SafeDecimal(latest).toFixed(precision)));
    return () => {
      asking.unsubscribe();
      setKnown(undefined);
    };
  }, [base, quote, precision, isActive]);
  const setPrice = (price: string) => setTyped((last) => ({ ...last, [meaning]: price }));
  // What waits for a trigger is to trade there: at the price of now, a stop-loss would find no buyer after the fall.
  const chosen = typed[meaning] ?? trigger;
  return { price: chosen ?? known ?? '', isFollowed: chosen === undefined, setPrice };
};
