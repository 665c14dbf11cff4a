import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { ExchangeSymbolData, ExchangeSymbolDataItem } from '@/market/catalogue/ExchangeSymbolData';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { isCMOrCoinByCoinSymbol } from '@/market/coinMargined/coinMarginedSymbols';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import type { CoinPair } from '@/market/quotation/PairItem';
import { useFavouritePairs } from '@/market/screens/favourites/favouritePairs';
import { filterSymbolsByTag } from '@/market/screens/list/filterSymbolsByTag';
import { marketListOf } from '@/market/screens/list/marketLists';
import { TickerPageName } from '@/market/screens/list/TickerPageName';
import { USStocksTokenUtils } from '@/market/tags/tagPredicates';
import { usePicksCMSymbols } from './usePicksCMSymbols';

export type PickerMarket = 'spot' | 'futures';

export interface PageOptions {
  /** Leaves out pairs of the innovation zone. */
  ignoreInnovative?: boolean;
  /** Includes meme coins. Favourites always do. */
  showSnarlow?: boolean;
  /** Includes tokens of US stocks. */
  showUSStockCoin?: boolean;
  /** Leaves out favourite futures pairs whose margin is a coin. */
  onlyUSDT_PERP?: boolean;
  /** `coin_m` replaces favourites by their coin-margined perpetuals. Has no effect on other pages. */
  futuresMode?: GridFuturesMode;
}

/** Finds favourites that belong to one of the markets. */
const findIn = (markets: readonly ExchangeSymbolDataItem[], favourites: readonly CoinPair[]) =>
  favourites.flatMap(({ base, quote }) => {
    const key = `${base}/${quote}`;
    return markets.find(({ map }) => map.has(key))?.map.get(key) ?? [];
  });

/** Pairs of all pages except the favourites. */
const listedPairs = (
  pageKey: string,
  data: ExchangeSymbolData,
  { ignoreInnovative, showSnarlow, showUSStockCoin }: PageOptions,
) => {
  const pairs = [
    ...marketListOf(pageKey, data).symbols,
    ...(showSnarlow ? data.memeSymbolData.symbols : []),
    ...(showUSStockCoin ? data.spotSymbolData.symbols.filter(USStocksTokenUtils.isUSStocksTokenSpot) : []),
  ];
  // Leave out leveraged tokens in the tabs of quote coins.
  const keepLeverage = !data.spotSymbolData.quotes.includes(pageKey);
  return filterSymbolsByTag([...new Set(pairs)], { ignoreInnovative, keepLeverage });
};

/**
 * Pairs of a page, unsorted. Favourites have the user's order, except for coin-margined ones.
 *
 * `pageKey`: an id that `marketListOf` accepts. `kind`: on the page of favourites, only those of this market are returned.
 */
export const usePagePairs = (
  pageKey: string,
  kind: PickerMarket,
  options: PageOptions,
): readonly ExchangeSymbol[] => {
  const { ignoreInnovative, onlyUSDT_PERP, futuresMode } = options;
  const data = useSymbolDataV2();
  // Both keys are tabs with the user's favourites, the first one for meme coins only.
  const isMemes = pageKey === TickerPageName.SNAR_LOW_PICKS;
  const isPicks = isMemes || pageKey === TickerPageName.PICKS;
  const isCoinMargined = futuresMode === GridFuturesMode.coin_m;
  const favourites = useFavouritePairs();
  const coinMargined = usePicksCMSymbols(isPicks && isCoinMargined);
  if (!isPicks) return listedPairs(pageKey, data, options);
  const filter = { ignoreInnovative, keepLeverage: true };
  if (isCoinMargined) return filterSymbolsByTag(coinMargined, filter);

  const { futurePSymbolData, spotSymbolData, memeSymbolData } = data;
  const spotMarkets = isMemes ? [memeSymbolData] : [spotSymbolData, memeSymbolData];
  const markets = kind === 'futures' ? [futurePSymbolData] : spotMarkets;
  const picks = filterSymbolsByTag(findIn(markets, favourites), filter);
  return onlyUSDT_PERP ? picks.filter(({ symbol }) => !isCMOrCoinByCoinSymbol(symbol)) : picks;
};
