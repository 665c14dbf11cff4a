import type { ExchangeSymbol, SymbolMap } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { ExchangeSymbolType } from '@/network/edition/edition';

/** Markets of a pair: spot, or a perpetual with dollars or the coin as margin. */
export type MarketKind = 'spot' | 'perpetual' | 'coinMargined';

export const marketKindOf = (symbol: Pick<ExchangeSymbol, 'symbolType' | 'options'>): MarketKind => {
  if (SymbolUtils.isFuturesCMSymbol(symbol)) return 'coinMargined';
  return symbol.symbolType === ExchangeSymbolType.future_perpetual ? 'perpetual' : 'spot';
};

/** The traded coin and the quote coin of a pair on any market. Coin-margined pairs have them in reverse: "USDT.PERP/BTC". */
const coinsOf = (symbol: ExchangeSymbol) => {
  const [base = '', quote = ''] = [symbol.base.split('.')[0], symbol.quote];
  return marketKindOf(symbol) === 'coinMargined'
    ? { coin: quote, quoteCoin: base }
    : { coin: base, quoteCoin: quote };
};

/** Finds the pairs with the same coins on all markets. */
export const marketsOf = (
  symbol: ExchangeSymbol,
  symbolMap: SymbolMap,
): { kind: MarketKind; symbol: ExchangeSymbol }[] => {
  const { coin, quoteCoin } = coinsOf(symbol);
  const candidates = {
    spot: symbolMap.get(`${coin}/${quoteCoin}`),
    perpetual: symbolMap.get(`${coin}.PERP/${quoteCoin}`),
    coinMargined: symbolMap.get(`${quoteCoin}.PERP/${coin}`),
  };
  return (['spot', 'perpetual', 'coinMargined'] as const).flatMap((kind) => {
    const found = candidates[kind];
    // For BTC/ETH, "ETH.PERP/BTC" is an ordinary perpetual of ETH, not a coin-margined one of BTC.
    return found && marketKindOf(found) === kind ? { kind, symbol: found } : [];
  });
};
