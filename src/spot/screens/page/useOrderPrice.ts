import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { concatWith, filter, first, interval, map, repeat } from 'rxjs';
import { usePageActive } from '@/base/activity/usePageActive';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { querySymbolTicker as queryLatestPrice } from '@/market/ticker/askTickers';
import { readTicker } from '@/market/ticker/useDisplayedTicker';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Milliseconds before a price that failed to load is requested again. */
const retryDelay = 10_000;
/** Milliseconds between updates of the market price in the field. */
const updateInterval = 5000;

/**
 * Price field of the order form. It suggests the market price, which is updated until the user enters an amount, and when they
 * return to the page. A typed or tapped price stays. For stop-limit orders, the field starts with the trigger price instead.
 */
export const useOrderPrice = (
  { base, quote, precision }: ExchangeSymbol,
  amount: string,
  /** Trigger price, for stop-limit orders. */
  trigger?: string,
) => {
  const [marketPrice, setMarketPrice] = useState<string>();
  // Stop-limit orders and orders that trade now have separate prices, so that neither is sent with the price of the other.
  const [enteredPrices, setEnteredPrices] = useState<{ now?: string; atTrigger?: string }>({});
  const field = trigger === undefined ? 'now' : 'atTrigger';
  const isActive = usePageActive();
  const latestAmount = useRef(amount);
  useLayoutEffect(() => {
    latestAmount.current = amount;
  });
  useEffect(() => {
    if (!isActive) return undefined;
    const later$ = interval(updateInterval).pipe(
      filter(() => latestAmount.current === ''),
      map(() => readTicker(base, quote)?.latest ?? 0),
      filter(Boolean),
    );
    const subscription = queryLatestPrice(base, quote)
      .pipe(repeat({ delay: retryDelay }), first(Boolean), concatWith(later$))
      .subscribe((latest) => setMarketPrice(new SafeDecimal(latest).toFixed(precision)));
    return () => {
      subscription.unsubscribe();
      setMarketPrice(undefined);
    };
  }, [base, quote, precision, isActive]);
  const setPrice = (price: string) => setEnteredPrices((last) => ({ ...last, [field]: price }));
  // Stop-limit orders don't start with the market price: a stop-loss at that price would not be filled after the fall.
  const fixedPrice = enteredPrices[field] ?? trigger;
  return {
    price: fixedPrice ?? marketPrice ?? '',
    /** The field shows the market price, and changes with it. False for a trigger price. */
    isPriceSuggested: fixedPrice === undefined,
    setPrice,
  };
};
