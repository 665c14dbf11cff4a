import type { ExchangeSymbol, SymbolMap } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { ExchangeSymbolType } from '@/network/edition/edition';

/** On what a pair of coins can be traded: by themselves, or as a perpetual that is margined in dollars or in the coin. */
export type MarketKind = 'spot' | 'perpetual' | 'coinMargined';

export const marketKindOf = (symbol: Pick<ExchangeSymbol, 'symbolType' | 'options'>): MarketKind => {
  if (SymbolUtils.isFuturesCMSymbol(symbol)) return 'coinMargined';
  return symbol.symbolType === ExchangeSymbolType.future_perpetual ? 'perpetual' : 'spot';
};

/** The two coins of a pair on any of its markets. */
const coinsOf = (symbol: ExchangeSymbol) => {
  const [base = '', quote = ''] = [symbol.base.split('.')[0], symbol.quote];
  return marketKindOf(symbol) === 'coinMargined'
    ? { coin: quote, money: base }
    : { coin: base, money: quote };
};

/** The same coins on every market that trades them. */
export const marketsOf = (
  symbol: ExchangeSymbol,
  symbolMap: SymbolMap,
): { kind: MarketKind; symbol: ExchangeSymbol }[] => {
  const { coin, money } = coinsOf(symbol);
  const known = {
    spot: symbolMap.get(`${coin}/${money}`),
    perpetual: symbolMap.get(`${coin}.PERP/${money}`),
    coinMargined: symbolMap.get(`${money}.PERP/${coin}`),
  };
  return (['spot', 'perpetual', 'coinMargined'] as const).flatMap((kind) => {
    const found = known[kind];
    return found && marketKindOf(found) === kind ? { kind, symbol: found } : [];
  });
};
