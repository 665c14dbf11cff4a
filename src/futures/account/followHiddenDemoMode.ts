import { catchError, concat, defer, EMPTY, map, of, switchMap } from 'rxjs';
import { appWhiteLists } from '@/account/state/useAppWhiteListInfo';
import { futureSymbolFormatter } from '@/market/catalogue/SymbolFormatter';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { queries } from '@/network/query/queries';
import { GetAppPreferences, SetAppPreferences } from '@/order/choices/appPreferences';
import { hiddenDemoMode, isVirtualSymbolInHiddenDemoMode } from './hiddenDemoMode';

/** Resets the setting if the user has lost the right to it. If the request fails, the setting stays. */
const checkPermission = defer(() => queries.fetch(appWhiteLists)).pipe(
  map((lists) => {
    const isMember = lists.futures_hide_demo_mode === true;
    if (!isMember) SetAppPreferences('hiddenDemoMode', false);
    return isMember;
  }),
  catchError(() => EMPTY),
);

/** Displays the demo currency as USDT for users with this setting, as long as they have the right to it. */
export const followHiddenDemoMode = () => {
  futureSymbolFormatter.injectMapsFn((pair) =>
    isVirtualSymbolInHiddenDemoMode(pair.symbol) ? { ...pair, quoteDisplay: 'USDT' } : pair,
  );
  return (
    getTradeDependencyInstance()
      // Emits the user's id, and each later change.
      .registerUserId()
      .pipe(
        switchMap((userId) =>
          userId && GetAppPreferences('hiddenDemoMode') ? concat(of(true), checkPermission) : of(false),
        ),
      )
      .subscribe((isHidden) => {
        if (hiddenDemoMode.isHiddenDemoMode === isHidden) return;
        hiddenDemoMode.isHiddenDemoMode = isHidden;
        futureSymbolFormatter.changed$.next();
      })
  );
};
