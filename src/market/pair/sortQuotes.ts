import { VIRTUAL_CURRENCY } from './virtualCurrency';

export const quoteSortList = ['BTC', 'ETH', 'USDT'];

/** Sorts quote coins for pickers: BTC, ETH and USDT first, then by name, the demo currency last. */
export const sortQuotes = (quotes: readonly string[]): string[] => {
  const first = quoteSortList.filter((quote) => quotes.includes(quote));
  const others = quotes.filter((quote) => !quoteSortList.includes(quote)).toSorted();
  const sorted = [...first, ...others];
  const demo = others.length ? sorted.findIndex((quote) => quote.includes(VIRTUAL_CURRENCY)) : -1;
  return demo < 0 ? sorted : [...sorted.toSpliced(demo, 1), ...sorted.slice(demo, demo + 1)];
};
