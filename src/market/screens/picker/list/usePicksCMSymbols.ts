import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { transToCMSymbol } from '@/market/coinMargined/coinMarginedSymbols';
import { useFavouritePairs } from '@/market/screens/favourites/favouritePairs';

const compare = (a: ExchangeSymbol, b: ExchangeSymbol) =>
  a.symbol === b.symbol ? 0 : a.symbol < b.symbol ? -1 : 1;

/** The coin-margined perpetuals of the user's favourite pairs. */
export const usePicksCMSymbols = (enable: boolean): ExchangeSymbol[] => {
  const { symbolMap } = useSymbolDataV2();
  const favourites = useFavouritePairs();
  if (!enable) return [];
  const found = favourites
    .flatMap(({ base, quote }) => symbolMap.get(`${base}/${quote}`) ?? [])
    .flatMap((symbol) => transToCMSymbol(symbol) ?? []);
  // Remove duplicates, as a coin and its perpetual can both be favourites.
  return [...new Set(found)].toSorted(compare);
};
