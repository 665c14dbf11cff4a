import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { ExchangeSymbolType } from '@/network/edition/edition';

type Pair = Pick<ExchangeSymbol, 'base' | 'quote' | 'baseDisplay' | 'symbolType' | 'isLeverage' | 'options'>;

const isPerpetual = ({ symbolType }: Pair) => symbolType === ExchangeSymbolType.future_perpetual;

/** Markets of a pair's coin, including the pair itself: first those with the same quote coin, leveraged tokens last. */
export const relatedSymbols = <Item extends Pair>(symbol: Pair, all: readonly Item[]): Item[] => {
  const currency = SymbolUtils.getCurrencyBase(symbol);
  const groupOf = (other: Pair) => {
    if (other.isLeverage) return 2;
    return other.quote === symbol.quote ? 0 : 1;
  };
  // One comparison for each group of `groupOf`: spot before perpetuals, other quote coins by name, leveraged tokens by name.
  const compareInGroup = [
    (a: Pair, b: Pair) => Number(isPerpetual(a)) - Number(isPerpetual(b)),
    (a: Pair, b: Pair) => a.quote.localeCompare(b.quote),
    (a: Pair, b: Pair) => a.baseDisplay.localeCompare(b.baseDisplay),
  ];
  // Perpetuals are listed only in the same quote coin. For leveraged tokens, spot pairs are listed only in USDT.
  return all
    .filter(
      (other) =>
        SymbolUtils.getCurrencyBase(other) === currency &&
        (!isPerpetual(other) || other.quote === symbol.quote) &&
        (!symbol.isLeverage || other.isLeverage || other.quote === 'USDT'),
    )
    .toSorted((a, b) => groupOf(a) - groupOf(b) || (compareInGroup[groupOf(a)]?.(a, b) ?? 0));
};
