import { catchError, concat, defer, EMPTY, map, of, switchMap } from 'rxjs';
import { appWhiteLists } from '@/account/state/useAppWhiteListInfo';
import { futureSymbolFormatter } from '@/market/catalogue/SymbolFormatter';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { queries } from '@/network/query/queries';
import { GetAppPreferences, SetAppPreferences } from '@/order/choices/appPreferences';
import { hiddenDemoMode, isVirtualSymbolInHiddenDemoMode } from './hiddenDemoMode';

/** Emits whether the user may use the setting, and resets it if not. If the request fails, the setting stays. */
const checkPermission = defer(() => queries.fetch(appWhiteLists)).pipe(
  map((lists) => {
    const isMember = lists.futures_hide_demo_mode === true;
    if (!isMember) SetAppPreferences('hiddenDemoMode', false);
    return isMember;
  }),
  catchError(() => EMPTY),
);

/**
 * Users on a white list of the server can hide that they trade with demo money: the demo currency is then displayed as USDT. This
 * follows the signed-in user and applies their setting.
 */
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
          // The stored setting applies at once, until the white list is loaded.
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
