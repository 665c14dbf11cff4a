import { catchError, EMPTY, map, type Observable } from 'rxjs';
import { storedThenFresh } from '@/account/state/storedThenFresh';
import type { FullBalanceSnapshot } from './balanceRecords';
import { lastBalancesKey } from './lastBalances';
import { withoutZeroTotals } from './mergeBalances';
import { readBalances } from './readBalances';

// The last balances are stored on the device. The app shows them after its next start, until the first response arrives.

/** Emits the stored balances of the user, if there are any, and completes. */
export const storedBalances$: Observable<FullBalanceSnapshot> =
  // With `EMPTY` instead of a request, this emits only the stored value.
  storedThenFresh<FullBalanceSnapshot>(lastBalancesKey, EMPTY).pipe(
    // NaN isn't preserved in storage, so missing numbers are parsed again. Totals of 0 become `undefined`, as the first deposit may
    // have arrived since.
    map((balances) => withoutZeroTotals({ ...readBalances(balances), isStored: true })),
    catchError(() => EMPTY),
  );

/** Stores each response for the next start. */
export const storeResponses = (response$: Observable<FullBalanceSnapshot>) =>
  storedThenFresh(lastBalancesKey, response$, false);
