import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ExchangeSymbolType } from '@/network/edition/edition';

/** How the base of a perpetual ends. */
const FUTURES_BASE_SUFFIX = '.PERP';

/** Two coins, with the pairs that are traded of them. */
export interface PairEntry {
  normalizedBase: string;
  quote: string;
  spot?: ExchangeSymbol;
  futures?: ExchangeSymbol;
}

/** Names an entry for the bot service. */
export const keyOfPair = (base: string, quote: string) => `${base.toUpperCase()}|${quote.toUpperCase()}`;

const isSpot = ({ symbolType }: ExchangeSymbol) =>
  symbolType === ExchangeSymbolType.spot || symbolType === ExchangeSymbolType.leveraged_coin;

/** The spot pair and the perpetual of the same two coins become one entry, where the first of them stood. */
export const extractAllPairs = (symbols: readonly ExchangeSymbol[]): PairEntry[] => {
  const entries = new Map<string, PairEntry>();
  for (const symbol of symbols) {
    const normalizedBase = symbol.base.replace(FUTURES_BASE_SUFFIX, '').toUpperCase();
    const key = keyOfPair(normalizedBase, symbol.quote);
    const entry = entries.get(key) ?? { normalizedBase, quote: symbol.quote };
    if (isSpot(symbol)) entry.spot ??= symbol;
    else if (symbol.symbolType === ExchangeSymbolType.future_perpetual) entry.futures ??= symbol;
    entries.set(key, entry);
  }
  return [...entries.values()];
};
