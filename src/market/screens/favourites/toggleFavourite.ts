import { finalize } from 'rxjs';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { accountInfo } from '@/account/state/accountInfo';
import { useSlice } from '@/base/store/useSlice';
import { AppHapticType, hapticTrigger } from '@/component/toast/hapticTrigger';
import { showErrorToast } from '@/component/toast/toast';
import type { CoinPair } from '@/market/quotation/PairItem';

const isFavourite = ({ base, quote }: CoinPair): boolean =>
  accountInfo.read().favoriteSymbols?.some((pair) => pair.base === base && pair.quote === quote) ?? false;

/** Whether a pair is one of the user's favourites. Renders again only when that changes. */
export const useIsFavourite = (pair: CoinPair): boolean => useSlice({ read: () => isFavourite(pair) });

/** Adds a pair to the favourites, or removes it, also for guests. Calls `onEnd` after success and failure. */
export const toggleFavourite = (pair: CoinPair, onEnd = () => {}) => {
  const { addFavoriteSymbol, removeFavoriteSymbol } = AccountManager.shared;
  const request = isFavourite(pair) ? removeFavoriteSymbol : addFavoriteSymbol;
  hapticTrigger(AppHapticType.sheetTip);
  request(pair.base, pair.quote).pipe(finalize(onEnd)).subscribe({ error: showErrorToast });
};
