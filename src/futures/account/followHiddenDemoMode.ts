import { catchError, concat, defer, EMPTY, map, of, switchMap } from 'rxjs';
import { appWhiteLists } from '@/account/state/useAppWhiteListInfo';
import { futureSymbolFormatter } from '@/market/catalogue/SymbolFormatter';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { queries } from '@/network/query/queries';
import { GetAppPreferences, SetAppPreferences } from '@/order/choices/appPreferences';
import { hiddenDemoMode, isVirtualSymbolInHiddenDemoMode } from './hiddenDemoMode';

/** Whom the exchange no longer lets hide it loses the choice. Without an answer the choice holds. */
const mayHide = defer(() => queries.fetch(appWhiteLists)).pipe(
  map((lists) => {
    const isMember = lists.futures_hide_demo_mode === true;
    if (!isMember) SetAppPreferences('hiddenDemoMode', false);
    return isMember;
  }),
  catchError(() => EMPTY),
);

/** Shows practice as if it were real to those who have chosen so, for as long as the exchange lets them. */
export const followHiddenDemoMode = () => {
  futureSymbolFormatter.injectMapsFn((pair) =>
    isVirtualSymbolInHiddenDemoMode(pair.symbol) ? { ...pair, quoteDisplay: 'USDT' } : pair,
  );
  return getTradeDependencyInstance()
    .registerUserId()
    .pipe(
      switchMap((userId) =>
        userId && GetAppPreferences('hiddenDemoMode') ? concat(of(true), mayHide) : of(false),
      ),
    )
    .subscribe((isHidden) => {
      if (hiddenDemoMode.isHiddenDemoMode === isHidden) return;
      hiddenDemoMode.isHiddenDemoMode = isHidden;
      futureSymbolFormatter.changed$.next();
    });
};
