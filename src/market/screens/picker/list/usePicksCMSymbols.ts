import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { transToCMSymbol } from '@/market/coinMargined/coinMarginedSymbols';
import { useFavouritePairs } from '@/market/screens/favourites/favouritePairs';

const compareKeys = (a: ExchangeSymbol, b: ExchangeSymbol) => {
  if (a.symbol === b.symbol) return 0;
  return a.symbol < b.symbol ? -1 : 1;
};

/** The coin-margined perpetuals of the user's favourite pairs. */
export const usePicksCMSymbols = (enable: boolean): ExchangeSymbol[] => {
  const { symbolMap } = useSymbolDataV2();
  const favourites = useFavouritePairs();
  if (!enable) return [];
  const found = favourites
    .flatMap(({ base, quote }) => symbolMap.get(`${base}/${quote}`) ?? [])
    .flatMap((symbol) => transToCMSymbol(symbol) ?? []);
  // Remove duplicates, as a coin and its perpetual can both be favourites.
  return [...new Set(found)].toSorted(compareKeys);
};
