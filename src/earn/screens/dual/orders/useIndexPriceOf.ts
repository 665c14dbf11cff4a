import { usePageFocused } from '@/base/activity/usePageActive';
import type { DualEntry } from '@/earn/dual/dualQueries';
import { useDualIndexesPrices } from '@/earn/dual/products/indexPrices';
import { getAppropriateQuote } from '@/earn/dual/products/productRules';

type Pair = Pick<DualEntry, 'base' | 'quote' | 'currency'>;
/** `currency` and `quote` are both the quote coin. Records can omit `quote`, or call dollars "USDXO", as the servers do. */
const quoteOf = ({ quote, currency }: Pair) => getAppropriateQuote(quote ?? currency);

/** Returns a function for the index price of an investment's pair, undefined while loading. All pairs share one subscription. */
export const useIndexPriceOf = (entries: readonly DualEntry[] = []) => {
  const pairs = [...new Set(entries.map((entry) => `${entry.base}_${quoteOf(entry)}`))].toSorted();
  const prices = useDualIndexesPrices(pairs, pairs.length > 0, usePageFocused());
  return (entry: Pair): string | undefined =>
    prices.find(({ base, quote }) => base === entry.base && getAppropriateQuote(quote) === quoteOf(entry))
      ?.index;
};
