import { accountInfo } from '@/account/state/accountInfo';
import { useSlice } from '@/base/store/useSlice';
import type { CoinPair } from '@/market/quotation/PairItem';

/** Always the same array, so that views don't render again. */
const noPairs: readonly CoinPair[] = [];

const read = (): readonly CoinPair[] => {
  const { isInitialized, favoriteSymbols } = accountInfo.read();
  return (isInitialized && favoriteSymbols) || noPairs;
};

/** The user's favourite pairs in their order. Empty until the account is loaded. */
export const useFavouritePairs = () => useSlice({ read });

const hasFavourites = () => {
  const { isInitialized, favoriteSymbols } = accountInfo.read();
  return isInitialized && favoriteSymbols ? favoriteSymbols.length > 0 : undefined;
};

/** Whether the user has favourites. Undefined until the account is loaded. */
export const useSymbolsFavored = (): boolean | undefined => useSlice({ read: hasFavourites });
