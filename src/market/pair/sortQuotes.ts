import { VIRTUAL_CURRENCY } from './virtualCurrency';

export const quoteSortList = ['BTC', 'ETH', 'USDT'];

const isDemo = (quote: string) => quote.includes(VIRTUAL_CURRENCY);

/** Sorts quote coins for pickers: BTC, ETH and USDT first, then by name, the demo currency last. */
export const sortQuotes = (quotes: readonly string[]): string[] => {
  const first = quoteSortList.filter((quote) => quotes.includes(quote));
  const others = quotes.filter((quote) => !quoteSortList.includes(quote)).toSorted();
  return [...first, ...others.filter((quote) => !isDemo(quote)), ...others.filter(isDemo)];
};
