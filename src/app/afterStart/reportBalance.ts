import { EMPTY, filter, map, switchMap, take, timer } from 'rxjs';
import { DataReportTool } from '@/base/report/DataReportTool';
import { localeData } from '@/base/texts/localeData';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { fullBalanceOf } from '@/wallet/balances/fullBalance';

/** Loads the user's balance once. */
const loadBalance = (userId: string) =>
  // Wait until all areas have cleared the data of the previous user.
  timer(0).pipe(
    switchMap(() => fullBalanceOf(localeData.read().locale).values$),
    // The first value after a start is the one stored last time.
    filter(({ isStored }) => !isStored),
    take(1),
    map(({ total_in_usdt }) => ({ userId, worth: Number(total_in_usdt) })),
  );

/** Reports the balance of each user once, and shares the request with the home page. Skips guests and empty accounts. */
export const reportBalance = () =>
  getTradeDependencyInstance()
    .registerUserId()
    .pipe(switchMap((userId) => (userId ? loadBalance(userId) : EMPTY)))
    .subscribe({
      next: ({ userId, worth }) => {
        if (worth > 0) DataReportTool.reportUserBalance(userId, worth);
      },
      error: () => {},
    });
