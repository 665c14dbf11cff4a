import type { PlainMessageId } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { USStocksTokenUtils } from '@/market/tags/tagPredicates';

// Coins that the user can select for a bot with several coins.

/** `pair` is undefined for the quote coin itself. */
export type Coin = Pick<ExchangeSymbol, 'symbol' | 'base' | 'baseDisplay'> & { pair?: ExchangeSymbol };

const isStock = USStocksTokenUtils.isUSStocksTokenSpot;

/** Tabs of the coin list. Each coin belongs to exactly one of them. */
export const coinKinds = [
  { title: 'word_coins', matches: (pair) => !pair?.isLeverage && !(pair && isStock(pair)) },
  { title: 'ticker_tag_leveraged_tokens', matches: (pair) => pair?.isLeverage === true },
  { title: 'picker_stocks', matches: (pair) => pair !== undefined && isStock(pair) },
] as const satisfies readonly { title: PlainMessageId; matches: (pair?: ExchangeSymbol) => boolean }[];

/**
 * Coins that trade against a quote coin. `canKeepQuote` also offers the quote coin itself, for bots that can keep a part of the
 * money in it.
 */
export const coinsFor = (quote: string, canKeepQuote = false): Coin[] => {
  const pairs = [...SymbolDataProvider.data$.getValue().spotSymbolData.map.values()].filter(
    (pair) => pair.quote === quote,
  );
  const quoteItself = {
    symbol: `${quote}/${quote}`,
    base: quote,
    baseDisplay: pairs[0]?.quoteDisplay ?? quote,
  };
  return [
    ...(canKeepQuote ? [quoteItself] : []),
    ...pairs.map((pair) => ({
      symbol: pair.symbol,
      base: pair.base,
      baseDisplay: pair.baseDisplay,
      pair,
    })),
  ];
};
