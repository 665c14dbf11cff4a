/*
 * Gives a list of investments a price lookup: their pairs go into one subscription, and the
 * returned function searches its result for an entry's pair.
 */
import { usePageFocused } from '@/base/activity/usePageActive';
import type { DualEntry } from '@/earn/dual/dualQueries';
import { useDualIndexesPrices } from '@/earn/dual/products/indexPrices';
import { getAppropriateQuote } from '@/earn/dual/products/productRules';

type Pair = Pick<DualEntry, 'base' | 'quote' | 'currency'>;
const quoteOf = ({ quote, currency }: Pair) => getAppropriateQuote(quote ?? currency);

/** Prices for a list of investments, with one subscription for all. */
export const useEntryPrices = (entries: readonly DualEntry[] = []) => {
  // Two BTC entries and one ETH entry, all in USDT, give `BTC_USDT` and `ETH_USDT`. Sorting keeps
  // the list equal when entries only change places.
  const pairs = [...new Set(entries.map((entry) => `${entry.base}_${quoteOf(entry)}`))].toSorted();
  const prices = useDualIndexesPrices(pairs, pairs.length > 0, usePageFocused());
  // Both sides are normalised, so differing names of a quote still match. Without a match, the
  // result is undefined.
  return (entry: Pair): string | undefined =>
    prices.find(({ base, quote }) => base === entry.base && getAppropriateQuote(quote) === quoteOf(entry))
      ?.index;
};
