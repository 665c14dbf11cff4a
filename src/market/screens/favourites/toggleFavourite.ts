import { finalize } from 'rxjs';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { accountInfo } from '@/account/state/accountInfo';
import { useSlice } from '@/base/store/useSlice';
import { AppHapticType, hapticTrigger } from '@/component/toast/hapticTrigger';
import { showErrorToast } from '@/component/toast/toast';

interface Pair {
  base: string;
  quote: string;
}

const isFavourite = ({ base, quote }: Pair): boolean =>
  accountInfo.read().favoriteSymbols?.some((pair) => pair.base === base && pair.quote === quote) ?? false;

/** Whether a pair is one of the user's favourites. Renders again only when that changes. */
export const useIsFavourite = (pair: Pair): boolean => useSlice({ read: () => isFavourite(pair) });

/** Adds a pair to the favourites, or removes it, also for guests. Calls `onEnd` after success and failure. */
export const toggleFavourite = (pair: Pair, onEnd = () => {}) => {
  const { addFavoriteSymbol, removeFavoriteSymbol } = AccountManager.shared;
  const request = isFavourite(pair) ? removeFavoriteSymbol : addFavoriteSymbol;
  hapticTrigger(AppHapticType.sheetTip);
  request(pair.base, pair.quote).pipe(finalize(onEnd)).subscribe({ error: showErrorToast });
};
