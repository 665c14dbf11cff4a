import { accountInfo } from '@/account/state/accountInfo';
import { useSlice } from '@/base/store/useSlice';

interface Pair {
  base: string;
  quote: string;
}

const none: readonly Pair[] = [];

const read = (): readonly Pair[] => {
  const { isInitialized, favoriteSymbols } = accountInfo.read();
  return (isInitialized && favoriteSymbols) || none;
};

/** The user's favourite pairs in the user's order; none until the account is known. */
export const useFavouritePairs = () => useSlice({ read });

const hasFavourites = () => {
  const { isInitialized, favoriteSymbols } = accountInfo.read();
  return isInitialized && favoriteSymbols ? favoriteSymbols.length > 0 : undefined;
};

/** Whether the user has favourites; no answer until the account is known. */
export const useSymbolsFavored = (): boolean | undefined => useSlice({ read: hasFavourites });
