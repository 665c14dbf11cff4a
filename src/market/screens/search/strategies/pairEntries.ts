import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ExchangeSymbolType } from '@/network/edition/edition';

/** Suffix of the base of perpetuals. */
const FUTURES_BASE_SUFFIX = '.PERP';

/** Two coins with their spot pair and their perpetual. */
export interface PairEntry {
  /** Code of the base coin without ".PERP", in upper case. */
  normalizedBase: string;
  quote: string;
  spot?: ExchangeSymbol;
  futures?: ExchangeSymbol;
}

/** Key of an entry, in the format of the bot service. */
export const keyOfPair = (base: string, quote: string) => `${base.toUpperCase()}|${quote.toUpperCase()}`;

const isSpot = ({ symbolType }: ExchangeSymbol) =>
  symbolType === ExchangeSymbolType.spot || symbolType === ExchangeSymbolType.leveraged_coin;

/** Combines the spot pair and the perpetual of the same coins into one entry, in the place of whichever comes first. */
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
