import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { now } from '@/network/clock/now';
import { hour } from '@/network/clock/spans';
import { named } from '@/network/named';
import { useQuery } from '@/network/query/useQuery';
import type { PendingSymbol } from './listingRequests';
import { newPairs } from './newPairs';

/** Where a coin can be traded. */
export const CoinTabType = named('all', 'spot', 'futures');
export type CoinTabType = keyof typeof CoinTabType;

/** New pairs are announced days ahead. */
const HomeRefreshTime = hour;

/** A coin by the pair that it came with. */
export interface NewCoin extends PendingSymbol {
  /** It was not there yet when the list was asked for. */
  isAnnounced: boolean;
}

const isFuturesBase = (base: string) => base.endsWith('.PERP');
const isOf = (kind: CoinTabType, base: string) =>
  kind === 'all' || isFuturesBase(base) === (kind === 'futures');

/** What a coin first came with; leveraged tokens and further margins of a coin are no coins. */
const firstPairs = (symbols: readonly ExchangeSymbol[]): NewCoin[] => {
  const first = new Map<string, NewCoin>();
  for (const symbol of symbols) {
    const { base, quote, online_at, isLeverage } = symbol;
    if (!online_at || isLeverage || SymbolUtils.isFuturesCMSymbol(symbol)) continue;
    const known = first.get(base);
    if (!known || online_at < known.online_at)
      first.set(base, { base, quote, online_at, isAnnounced: false });
  }
  return [...first.values()];
};

/** The coins that come next, the first one first, and those that are there, the newest first. */
export const newCoinsOf = (
  symbols: readonly ExchangeSymbol[],
  pending: readonly PendingSymbol[],
  time: number,
) => {
  const announced = pending.map((pair): NewCoin => ({ ...pair, isAnnounced: true }));
  const known = new Set(pending.map(({ base }) => base));
  const listed = [
    ...announced.filter(({ online_at }) => online_at <= time),
    ...firstPairs(symbols).filter(({ base }) => !known.has(base)),
  ];
  return {
    coming: announced
      .filter(({ online_at }) => !(online_at <= time))
      // Nobody knows when the others come.
      .toSorted((a, b) => (a.online_at || Number.MAX_VALUE) - (b.online_at || Number.MAX_VALUE)),
    listed: listed.toSorted((a, b) => b.online_at - a.online_at),
  };
};

/** New coins, asked for again each hour while they are seen. What the market lists itself is there without an answer. */
export const useHomeNewCoinList = (isFocused: boolean, kind: CoinTabType = CoinTabType.all) => {
  const { allSymbols } = useSymbolDataV2();
  const { data, error, isLoading, refetch } = useQuery({
    ...newPairs,
    enabled: isFocused,
    freshFor: HomeRefreshTime,
    pollEvery: HomeRefreshTime,
  });
  const isWanted = ({ base }: { base: string }) => isOf(kind, base);
  const coins = newCoinsOf(allSymbols.filter(isWanted), (data ?? []).filter(isWanted), now());
  return { ...coins, error, isLoading, refetch };
};
