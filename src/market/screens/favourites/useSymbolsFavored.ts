import { accountInfo } from '@/account/state/accountInfo';
import { useSlice } from '@/base/store/useSlice';

const read = () => {
  const { isInitialized, favoriteSymbols } = accountInfo.read();
  return isInitialized && favoriteSymbols ? favoriteSymbols.length > 0 : undefined;
};

/** Whether the user has favourites; no answer until the account is known. */
export const useSymbolsFavored = (): boolean | undefined => useSlice({ read });
