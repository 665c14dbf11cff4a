import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { now } from '@/network/clock/now';
import { hour } from '@/network/clock/spans';
import { useQuery } from '@/network/query/useQuery';
import { stringEnum } from '@/network/stringEnum';
import type { PendingSymbol } from './listingRequests';
import { pendingPairs } from './pendingPairs';

/** Markets by which the list of new coins is filtered. */
export const CoinTabType = stringEnum('all', 'spot', 'futures');
export type CoinTabType = keyof typeof CoinTabType;

/** Long enough, as new pairs are announced days ahead. */
const refreshInterval = hour;

/** A coin, represented by its first pair. */
export interface NewCoin extends PendingSymbol {
  /** Announced, and not yet listed when the list was loaded. */
  isAnnounced: boolean;
}

const isFuturesBase = (base: string) => base.endsWith('.PERP');
const matchesTab = (tab: CoinTabType, base: string) =>
  tab === 'all' || isFuturesBase(base) === (tab === 'futures');

/**
 * Returns the first pair of each coin, without leveraged tokens and coin-margined perpetuals. Perpetuals count as a coin of their
 * own, as their base is "BTC.PERP".
 */
const firstPairs = (symbols: readonly ExchangeSymbol[]): NewCoin[] => {
  const coinsByBase = new Map<string, NewCoin>();
  for (const symbol of symbols) {
    const { base, quote, online_at, isLeverage } = symbol;
    if (!online_at || isLeverage || SymbolUtils.isFuturesCMSymbol(symbol)) continue;
    const earliestPair = coinsByBase.get(base);
    if (!earliestPair || online_at < earliestPair.online_at)
      coinsByBase.set(base, { base, quote, online_at, isAnnounced: false });
  }
  return [...coinsByBase.values()];
};

/** Returns the coming coins, next one first, and the listed ones, newest first. */
export const newCoinsOf = (
  symbols: readonly ExchangeSymbol[],
  pending: readonly PendingSymbol[],
  currentTime: number,
) => {
  const announced = pending.map((pair): NewCoin => ({ ...pair, isAnnounced: true }));
  const announcedBases = new Set(pending.map(({ base }) => base));
  // Announced pairs count as listed once their time has come, even if the catalogue still lacks them.
  const listed = [
    ...announced.filter(({ online_at }) => online_at <= currentTime),
    ...firstPairs(symbols).filter(({ base }) => !announcedBases.has(base)),
  ];
  return {
    coming: announced
      // Negated, as the time is `NaN` if it isn't announced.
      .filter(({ online_at }) => !(online_at <= currentTime))
      // Coins without an announced time come last.
      .toSorted((a, b) => (a.online_at || Number.MAX_VALUE) - (b.online_at || Number.MAX_VALUE)),
    listed: listed.toSorted((a, b) => b.online_at - a.online_at),
  };
};

/** New coins. Announced ones are reloaded every hour while focused; listed ones come from the catalogue. */
export const useHomeNewCoinList = (isFocused: boolean, tab: CoinTabType = CoinTabType.all) => {
  const { allSymbols } = useSymbolDataV2();
  const { data, error, isLoading, refetch } = useQuery({
    ...pendingPairs,
    enabled: isFocused,
    staleTime: refreshInterval,
    refetchInterval: refreshInterval,
  });
  const isSelectedKind = ({ base }: { base: string }) => matchesTab(tab, base);
  const coins = newCoinsOf(allSymbols.filter(isSelectedKind), (data ?? []).filter(isSelectedKind), now());
  return { ...coins, error, isLoading, refetch };
};
