import { EMPTY, map, switchMap, take } from 'rxjs';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { DataReportTool } from '@/network/report/DataReportTool';
import { snapshots } from '@/wallet/balances/BalanceProvider';

/** Reports once for each user, in rough steps, how much they have. Guests and empty accounts are left out. */
export const reportBalance = () =>
  getTradeDependencyInstance()
    .registerUserId()
    .pipe(
      switchMap((userId) =>
        userId
          ? snapshots.values$.pipe(
              take(1),
              map(({ total }) => ({ userId, worth: total?.totalInUSD ?? 0 })),
            )
          : EMPTY,
      ),
    )
    .subscribe({
      next: ({ userId, worth }) => {
        if (worth > 0) DataReportTool.reportUserBalance(userId, worth);
      },
      error: () => {},
    });
