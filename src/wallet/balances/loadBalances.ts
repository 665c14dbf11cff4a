import { catchError, forkJoin, map, type Observable, of, switchMap } from 'rxjs';
import { AssetAPILib } from './AssetAPILib';
import { type FullBalanceSnapshot, hasMoreSpotRows } from './balanceRecords';
import { loadAllGroupRows } from './loadAllGroupRows';

/**
 * Loads the balances, including all pages of the spot coins, as each of them can be sold and withdrawn. If further pages fail,
 * the coins of the first page are still returned.
 */
export const loadBalances = (app_lang: string): Observable<FullBalanceSnapshot> =>
  AssetAPILib.getBalancesFull(app_lang).pipe(
    switchMap((snapshot) => {
      // `bot_account` also contains the spot account.
      const groups = snapshot.bot_account?.detail ?? [];
      if (!groups.some(hasMoreSpotRows)) return of(snapshot);
      return forkJoin(
        groups.map((group) =>
          hasMoreSpotRows(group)
            ? loadAllGroupRows(group, app_lang).pipe(
                map((list) => ({ ...group, list, has_more: false })),
                // `has_more` stays true, as coins may be missing.
                catchError(() => of(group)),
              )
            : of(group),
        ),
      ).pipe(map((detail) => ({ ...snapshot, bot_account: { ...snapshot.bot_account, detail } })));
    }),
  );
