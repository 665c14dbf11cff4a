import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { ExchangeSymbolType } from '@/network/edition/edition';

type Pair = Pick<ExchangeSymbol, 'base' | 'quote' | 'baseDisplay' | 'symbolType' | 'isLeverage' | 'options'>;

const isPerpetual = ({ symbolType }: Pair) => symbolType === ExchangeSymbolType.future_perpetual;

/** Markets of a pair's coin, including the pair itself: first those with the same quote coin, leveraged tokens last. */
export const relatedSymbols = <Item extends Pair>(symbol: Pair, all: readonly Item[]): Item[] => {
  const coin = SymbolUtils.getCurrencyBase(symbol);
  const isRelated = (other: Pair) => {
    if (SymbolUtils.getCurrencyBase(other) !== coin) return false;
    // Perpetuals are listed only in the same quote coin.
    if (isPerpetual(other) && other.quote !== symbol.quote) return false;
    // For leveraged tokens, other pairs are listed only in USDT.
    return !symbol.isLeverage || other.isLeverage === true || other.quote === 'USDT';
  };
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
  return all
    .filter(isRelated)
    .toSorted((a, b) => groupOf(a) - groupOf(b) || (compareInGroup[groupOf(a)]?.(a, b) ?? 0));
};
